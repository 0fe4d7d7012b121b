@echo off
rem Starts the game, or one of its tools. "run help" lists them.
setlocal
cd /d "%~dp0"
call scripts\find-sdk.cmd || exit /b 1

rem Builds only what has changed. The code is checked by test.cmd.
if not exist artifacts\ready\Zandrove.dll echo Building the game ... The first time takes a minute or two.
dotnet publish src\App\App.csproj -c Release --use-current-runtime --no-self-contained -p:PublishReadyToRun=true -p:RunAnalyzers=false --artifacts-path artifacts -o artifacts\ready -v quiet --nologo
if errorlevel 1 exit /b 1
dotnet artifacts\ready\Zandrove.dll %*
