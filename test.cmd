@echo off
rem Builds everything, runs all tests and checks all data. Arguments go to the test runner.
setlocal
cd /d "%~dp0"
call scripts\find-sdk.cmd || exit /b 1

dotnet build Zandrove.slnx -c Release -v quiet --nologo || exit /b 1
if "%~1"=="" (
    dotnet test --solution Zandrove.slnx -c Release --no-build --no-progress || exit /b 1
    dotnet src\App\bin\Release\net10.0\Zandrove.dll check || exit /b 1
) else (
    dotnet test --solution Zandrove.slnx -c Release --no-build --no-progress --ignore-exit-code 8 %* || exit /b 1
)
