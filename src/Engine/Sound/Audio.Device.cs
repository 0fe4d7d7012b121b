using Microsoft.Extensions.Logging;

namespace Quorvane.Engine;

/// <summary>Which device the player hears. Headphones are put on and pulled out while the game runs.</summary>
public sealed partial class Audio
{
    /// <summary>To find no device takes under a millisecond, to change to another one about a frame.</summary>
    const double SecondsBetweenLooks = 1;

    bool usesDevice;
    bool isDeviceGone;
    double nextLook;

    /// <summary>Finds the system's device, or null where there is none. Tests put their own here.</summary>
    internal Func<SoundOutput?> FindDevice { get; set; } = SoundOutput.OpenDevice;

    /// <summary>
    /// Plays on the device that the system uses, and on another one as soon as the system does. While there is none, the game goes on in
    /// silence.
    /// </summary>
    public void OpenDevice()
    {
        usesDevice = true;
        TryToOpen();
        if (usesDevice && output == null)
            World.Log.LogWarning("There is no sound device that plays; the game is silent until there is one");
    }

    void TryToOpen()
    {
        nextLook = World.Clock.RealSeconds + SecondsBetweenLooks;
        try
        {
            if (FindDevice() is not { } found)
                return;
            output = found;
            outputLead = double.NegativeInfinity;
        }
        catch (IOException)
        {
            return;   // as if it weren't there, until the next look
        }
        catch (Exception e) when (e is InvalidOperationException or DllNotFoundException)
        {
            usesDevice = false;
            World.Log.LogWarning(e, "The sound device can't be used; the game is silent");
            return;
        }

        // The wind has blown unheard until now.
        for (int i = 0; i < voices.Length; i++)
            voices[i].IsAwaited |= voices[i].Start.Loops;
    }

    void FollowDevice()
    {
        if (!usesDevice || World.Clock.RealSeconds < nextLook)
            return;
        if (output == null)
        {
            TryToOpen();
            return;
        }

        nextLook = World.Clock.RealSeconds + SecondsBetweenLooks;
        bool wasGone = isDeviceGone;
        if (!output.IsOnRightDevice)
            isDeviceGone = !output.ChangeDevice();
        if (isDeviceGone != wasGone)
            World.Log.LogInformation("The sound device is {State}", isDeviceGone ? "gone" : "back");
    }
}
