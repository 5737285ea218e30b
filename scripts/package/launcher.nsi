; What the start menu opens. Node.js is a console program, so whoever starts it must see to it that no black window opens.
; It works in the user's folder: Windows lets nobody move a folder that a program works in, and whatever the till opens works where it does.

Unicode true
Target amd64-unicode
!include LogicLib.nsh
!define CREATE_NO_WINDOW 0x08000000
!define SYNCHRONIZE 0x100000
!define STEP_MS 250
!define STEPS_OF_AN_UPDATE 480

Name "${NAME}"
OutFile "${OUT}"
Icon "${ICON}"
VIProductVersion "${NUMBERS}"
VIAddVersionKey ProductName "${NAME}"
VIAddVersionKey FileDescription "${NAME}"
VIAddVersionKey FileVersion "${VERSION}"
VIAddVersionKey LegalCopyright "Zelmar"
RequestExecutionLevel user
SilentInstall silent

Section
  Call waitForUpdate
  Rename "$EXEDIR\program.old" "$EXEDIR\program" ; does nothing unless the power was cut while a version was being installed
  System::Call '*(i 104, &v100)p.r1' ; STARTUPINFOW
  System::Call '*(&v24)p.r2' ; PROCESS_INFORMATION
  System::Call 'user32::AllowSetForegroundWindow(i -1)' ; the click on us has opened the till, and its browser shows it
  StrCpy $3 '"$EXEDIR\program\node.exe" ${FLAGS} "$EXEDIR\program\app\src\shell\main.js"'
  System::Call 'kernel32::CreateProcessW(p 0, w r3, p 0, p 0, i 0, i ${CREATE_NO_WINDOW}, p 0, w "$PROFILE", p r1, p r2)i.r0'
  ${If} $0 = 0
    MessageBox MB_OK|MB_ICONSTOP "${NAME} could not be started. Please install it again. The shop's data stays as it is."
  ${EndIf}
SectionEnd

; An installer that shows nothing is soon taken for a till that doesn't start. Opened again now, the old version would keep it waiting until
; it gives up.
Function waitForUpdate
  ${For} $1 1 ${STEPS_OF_AN_UPDATE}
    System::Call 'kernel32::OpenMutexW(i ${SYNCHRONIZE}, i 0, w "${APP_ID}.update")p.r0'
    ${If} $0 P= 0
      Return
    ${EndIf}
    System::Call 'kernel32::CloseHandle(p r0)'
    Sleep ${STEP_MS}
  ${Next}
FunctionEnd
