; Installs the till for one Windows user, without an administrator. The new version is unpacked beside the old one and replaces it
; by two renames, so that one of the two versions is complete whatever fails:
;
;   <product name>\<product name>.exe   the launcher, which always stands there
;                 \program              what it starts
;                 \program.new, .old    while a version is being installed
;
;   /S           shows nothing and opens nothing
;   --force-run  opens the till afterwards, even with /S; after a failure it opens the old version, which closed for the update

Unicode true
Target amd64-unicode ; the program is a 64-bit one
SetCompressor lzma ; not /SOLID: that would be 2 % smaller, but would need the space of the whole program a second time
SetDateSave off ; the same program gives the same installer
AllowSkipFiles off ; a silent installer would go on without a file that it can't write
RequestExecutionLevel user
ManifestDPIAware true

!include MUI2.nsh
!include LogicLib.nsh
!include FileFunc.nsh
!include Win\COM.nsh
!include Win\Propkey.nsh

!define UNINSTALL_KEY "Software\Microsoft\Windows\CurrentVersion\Uninstall\${APP_ID}"
!define SYNCHRONIZE 0x100000
!define ERROR_ALREADY_EXISTS 183
!define MOVEFILE_REPLACE_EXISTING 1
!define GENERIC_WRITE 0x40000000
!define SHARE_ALL 7
!define OPEN_EXISTING 3
!define STEP_MS 250
!define STEPS_OF_A_CLOSING_TILL 240 ; long enough for the till to upload its last bills
!define STEPS_BEFORE_ASKING 12

Name "${NAME}"
OutFile "${OUT}"
BrandingText "${NAME} ${VERSION}"
VIProductVersion "${NUMBERS}"
VIAddVersionKey ProductName "${NAME}"
VIAddVersionKey FileDescription "${NAME} Setup"
VIAddVersionKey FileVersion "${VERSION}"
VIAddVersionKey LegalCopyright "Zelmar"
AutoCloseWindow true
ShowInstDetails nevershow
ShowUninstDetails nevershow

!define MUI_ICON "${ICON}"
!define MUI_UNICON "${ICON}"
!define MUI_UNCONFIRMPAGE_TEXT_TOP "The program will be removed. The shop's data stays on this computer, in $LOCALAPPDATA\${DATA_FOLDER}. It is there again when ${NAME} is installed again."
!insertmacro MUI_PAGE_INSTFILES
!insertmacro MUI_UNPAGE_CONFIRM
!insertmacro MUI_UNPAGE_INSTFILES
!insertmacro MUI_LANGUAGE English

Var forceRun

; Always the same folder, whatever "/D=" says, because it is replaced and removed as a whole. The shop's data is elsewhere.
!macro setFolder
  SetShellVarContext current
  StrCpy $INSTDIR "$LOCALAPPDATA\Programs\${NAME}"
!macroend

; The till holds a mutex named after its app id while it runs. Trying to move its folder would not always show whether it runs.
!macro defineWaitForTill un
  Function ${un}waitForTill
    StrCpy $1 0
    ${Do}
      System::Call 'kernel32::OpenMutexW(i ${SYNCHRONIZE}, i 0, w "${APP_ID}")p.r2'
      ${If} $2 P= 0
        Return
      ${EndIf}
      System::Call 'kernel32::CloseHandle(p r2)'
      Sleep ${STEP_MS}
      IntOp $1 $1 + 1
      ${If} ${Silent}
        ${If} $1 > ${STEPS_OF_A_CLOSING_TILL}
          Abort
        ${EndIf}
      ${ElseIf} $1 > ${STEPS_BEFORE_ASKING}
        StrCpy $1 0
        MessageBox MB_RETRYCANCEL|MB_ICONEXCLAMATION|MB_TOPMOST "${NAME} is open. Please close it, then choose Retry." IDRETRY +2
        Abort
      ${EndIf}
    ${Loop}
  FunctionEnd
!macroend
!insertmacro defineWaitForTill ""
!insertmacro defineWaitForTill "un."

Function .onInit
  !insertmacro setFolder
  System::Call 'kernel32::CreateMutexW(p 0, i 0, w "${APP_ID}.setup")p.r0 ?e'
  Pop $0
  ${If} $0 = ${ERROR_ALREADY_EXISTS}
    Quit ; the installer was opened twice
  ${EndIf}
  ${If} ${Silent}
    System::Call 'kernel32::CreateMutexW(p 0, i 0, w "${APP_ID}.update")' ; the launcher waits until the installer has ended
  ${EndIf}
  ${GetParameters} $0
  ClearErrors
  ${GetOptions} $0 "--force-run" $1
  ${IfNot} ${Errors}
    StrCpy $forceRun yes
  ${EndIf}
FunctionEnd

Section
  SetDetailsPrint none ; the progress bar is enough
  RMDir /r "$INSTDIR\program.new" ; left over from an installer that was killed
  !include files.nsh ; unpacks the files into program.new
  WriteUninstaller "$INSTDIR\program.new\uninstall.exe"
  SetOutPath "$TEMP" ; a folder can't be moved while the installer works in it
  ${Locate} "$INSTDIR\program.new" "/L=F" toDisk
  Call waitForTill
  Call takePlace
  Call addShortcut
  WriteRegStr HKCU "${UNINSTALL_KEY}" DisplayName "${NAME}"
  WriteRegStr HKCU "${UNINSTALL_KEY}" DisplayVersion "${VERSION}"
  WriteRegStr HKCU "${UNINSTALL_KEY}" DisplayIcon "$INSTDIR\${NAME}.exe"
  WriteRegStr HKCU "${UNINSTALL_KEY}" UninstallString '"$INSTDIR\program\uninstall.exe"'
  WriteRegStr HKCU "${UNINSTALL_KEY}" QuietUninstallString '"$INSTDIR\program\uninstall.exe" /S'
  WriteRegDWORD HKCU "${UNINSTALL_KEY}" EstimatedSize ${KILOBYTES}
  WriteRegDWORD HKCU "${UNINSTALL_KEY}" NoModify 1
  WriteRegDWORD HKCU "${UNINSTALL_KEY}" NoRepair 1
  ${If} $forceRun == yes
  ${OrIfNot} ${Silent}
    Exec '"$INSTDIR\${NAME}.exe"'
  ${EndIf}
SectionEnd

; Windows writes new files to the disk with a delay, but the old version is deleted at once: a power cut soon after would leave
; only empty files.
Function toDisk
  System::Call 'kernel32::CreateFileW(w R9, i ${GENERIC_WRITE}, i ${SHARE_ALL}, p 0, i ${OPEN_EXISTING}, i 0, p 0)p.R0'
  System::Call 'kernel32::FlushFileBuffers(p R0)'
  System::Call 'kernel32::CloseHandle(p R0)'
  Push "" ; goes on with the next file
FunctionEnd

; Also called after a full disk, which ends the section at once.
Function .onInstFailed
  SetOutPath "$TEMP"
  RMDir /r "$INSTDIR\program.new"
  RMDir "$INSTDIR" ; stays when another version is in it
  ${If} $forceRun == yes
    Exec '"$INSTDIR\${NAME}.exe"'
  ${EndIf}
FunctionEnd

; Tries again for a minute, because a virus scanner may be reading the new files.
!macro moveFolder FROM TO
  ${For} $1 0 ${STEPS_OF_A_CLOSING_TILL}
    Rename "${FROM}" "${TO}"
    ${IfNot} ${FileExists} "${FROM}\*.*"
      ${Break}
    ${EndIf}
    Sleep ${STEP_MS}
  ${Next}
!macroend

; When the power fails between the two renames, the launcher restores the old version.
Function takePlace
  ${If} ${FileExists} "$INSTDIR\program\*.*"
    RMDir /r "$INSTDIR\program.old"
    !insertmacro moveFolder "$INSTDIR\program" "$INSTDIR\program.old"
  ${EndIf}
  ${IfNot} ${FileExists} "$INSTDIR\program\*.*"
    !insertmacro moveFolder "$INSTDIR\program.new" "$INSTDIR\program"
  ${EndIf}
  ${If} ${FileExists} "$INSTDIR\program.new\*.*"
    Rename "$INSTDIR\program.old" "$INSTDIR\program"
    MessageBox MB_OK|MB_ICONSTOP "Another program uses the folder $INSTDIR. Please restart the computer and install again." /SD IDOK
    Abort
  ${EndIf}
  RMDir /r "$INSTDIR\program.old"
  StrCpy $1 "$INSTDIR\program\${NAME}.exe"
  StrCpy $2 "$INSTDIR\${NAME}.exe"
  System::Call 'kernel32::MoveFileExW(w r1, w r2, i ${MOVEFILE_REPLACE_EXISTING})'
FunctionEnd

; The shortcut needs the app id, or Windows shows no notices of the till.
Function addShortcut
  !insertmacro ComHlpr_CreateInProcInstance ${CLSID_ShellLink} ${IID_IShellLink} r0 ""
  ${If} $0 P= 0
    Return
  ${EndIf}
  ${IShellLink::SetPath} $0 '("$INSTDIR\${NAME}.exe")'
  ${IUnknown::QueryInterface} $0 '("${IID_IPropertyStore}",.r1)'
  ${If} $1 P<> 0
    System::Call '*${SYSSTRUCT_PROPERTYKEY}(${PKEY_AppUserModel_ID})p.r2'
    System::Call '*(&w128 "${APP_ID}")p.r4'
    System::Call '*${SYSSTRUCT_PROPVARIANT}(${VT_LPWSTR},,p r4)p.r3'
    ${IPropertyStore::SetValue} $1 '($2,$3)'
    ${IPropertyStore::Commit} $1 ""
    System::Free $2
    System::Free $3
    System::Free $4
    ${IUnknown::Release} $1 ""
  ${EndIf}
  ${IUnknown::QueryInterface} $0 '("${IID_IPersistFile}",.r1)'
  ${If} $1 P<> 0
    ${IPersistFile::Save} $1 '("$SMPROGRAMS\${NAME}.lnk",1)'
    ${IUnknown::Release} $1 ""
  ${EndIf}
  ${IUnknown::Release} $0 ""
FunctionEnd

Function un.onInit
  !insertmacro setFolder
FunctionEnd

Section Uninstall
  SetDetailsPrint none
  Call un.waitForTill
  RMDir /r "$INSTDIR"
  Delete "$SMPROGRAMS\${NAME}.lnk"
  DeleteRegKey HKCU "${UNINSTALL_KEY}"
SectionEnd
