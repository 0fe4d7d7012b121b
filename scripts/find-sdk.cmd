@echo off
rem Says where the .NET SDK is to be had, if there is none. Called by run.cmd and test.cmd.
where dotnet >nul 2>nul
if not errorlevel 1 (
    for /f "tokens=1 delims=." %%v in ('dotnet --version 2^>nul') do if %%v geq 10 exit /b 0
)
echo This needs the .NET 10 SDK. Install it with "winget install Microsoft.DotNet.SDK.10", open a new window, and try again.
exit /b 1
