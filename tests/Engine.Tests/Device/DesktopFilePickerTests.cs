/*
 * Runs the picker against a fake zenity, a shell script put first on PATH, which writes down its
 * arguments and answers with a fixed path. The test then checks both directions: the path that
 * comes back and the patterns that were asked for.
 */
using Xunit;

namespace Quorvane.Engine.Tests;

public sealed class DesktopFilePickerTests
{
    /// <summary>Cameras call them IMG_1234.JPG, which is another ending on Linux.</summary>
    [Fact]
    public async Task Pictures_can_be_chosen_whatever_letters_their_names_have()
    {
        if (!OperatingSystem.IsLinux())
            return;   // others don't tell capitals from small letters
        const string chosen = "/home/Анна/my pictures/IMG_1234.JPG";
        string folder = Directory.CreateTempSubdirectory("dialog").FullName;
        string program = Path.Join(folder, "zenity"), asked = Path.Join(folder, "asked");
        File.WriteAllText(program, $"#!/bin/sh\necho \"$@\" > '{asked}'\necho '{chosen}'\n");
        File.SetUnixFileMode(program, UnixFileMode.UserRead | UnixFileMode.UserExecute);
        string? path = Environment.GetEnvironmentVariable("PATH");
        // This folder goes in front, so the script is found before an installed zenity. PATH
        // belongs to the whole process, hence the finally block that puts it back.
        Environment.SetEnvironmentVariable("PATH", $"{folder}:{path}");
        try
        {
            Assert.Equal(chosen, await new DesktopFilePicker().PickAsync("Choose", [".png", ".jpg"]));
        }
        finally
        {
            Environment.SetEnvironmentVariable("PATH", path);
        }

        Assert.Contains("*.png *.jpg *.PNG *.JPG", File.ReadAllText(asked), StringComparison.Ordinal);
        Directory.Delete(folder, recursive: true);
    }
}
