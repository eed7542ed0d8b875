# Sees the messages that the person sends from chat and mail windows and prints one JSON record a line for each.
# It reads only through the accessibility interface, and only the focused message box of a known window and, once
# that has emptied, the rows beside it. No key is listened to; a draft never leaves this process before it was sent.
# Plain ASCII, as Windows PowerShell takes anything else for another alphabet.
#
#   -ParentPid ID        ends when that process is gone; needed for watching
#   -AnyApp              also message boxes of apps that it doesn't know
#   -OnlyProcessId ID    only that process's windows, so that a trial reads no real conversation
#   -SelfTest            checks its own rules and the open windows of known programs: {"ok":true}, or what it can't find
#   -InspectShape        after five seconds: who owns each row of the focused conversation
#   -InspectContext      the same with each row's length
param(
  [int]$ParentPid = 0,
  [switch]$AnyApp,
  [int]$OnlyProcessId = 0,
  [switch]$SelfTest,
  [switch]$InspectShape,
  [switch]$InspectContext
)
$ErrorActionPreference = 'Stop'

$code = [IO.File]::ReadAllText((Join-Path $PSScriptRoot 'commitment-radar.cs'))
Add-Type -IgnoreWarnings -ReferencedAssemblies 'UIAutomationClient', 'UIAutomationTypes', 'WindowsBase' -TypeDefinition $code

if ($SelfTest) {
  $result = [Watcher]::SelfTest($OnlyProcessId)
  [Console]::WriteLine($result)
  exit [int]($result -ne '{"ok":true}')
}
if ($InspectShape -or $InspectContext) {
  [Watcher]::Inspect($InspectContext.IsPresent)
  exit 0
}
if ($ParentPid -le 0) { exit 2 }
[Watcher]::Watch($ParentPid, $AnyApp.IsPresent, $OnlyProcessId)
