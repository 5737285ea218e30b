; The program that the start menu opens. Node.js is a console program, so it has to be started without a console window. The
; launcher works in the user's folder: Windows can't move a folder in which a program works, and every program that the till opens
; works in the same folder as the till.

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
  ; Lets the till's browser come to the front, which Windows allows only to the program that was clicked.
  System::Call 'user32::AllowSetForegroundWindow(i -1)'
  StrCpy $3 '"$EXEDIR\program\node.exe" ${FLAGS} "$EXEDIR\program\app\src\shell\main.js"'
  System::Call 'kernel32::CreateProcessW(p 0, w r3, p 0, p 0, i 0, i ${CREATE_NO_WINDOW}, p 0, w "$PROFILE", p r1, p r2)i.r0'
  ${If} $0 = 0
    MessageBox MB_OK|MB_ICONSTOP "${NAME} could not be started. Please install it again. The shop's data stays as it is."
  ${EndIf}
SectionEnd

; While a silent installer runs, the till seems not to start, and users open it again. The old version would then block the
; installer until it gives up, so the launcher waits for the end of the update.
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
