using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Quorvane.Engine;

/// <summary>Follows the player from one device to another: headphones are put on and pulled out while the game runs.</summary>
public sealed unsafe partial class SoundOutput
{
    [SharedByWorlds("How often the system has chosen another device to play on. All worlds have the same system.")]
    static int choices;

    int knownChoices;

    static ReadOnlySpan<int> DeviceAttributes => [Al.Frequency, SampleRate, Al.Limiter, 1, Al.HeadphoneFilter, 0, 0];

    /// <summary>False when the device was pulled out, and when the system plays on another one by now.</summary>
    internal bool IsOnRightDevice
    {
        get
        {
            int isConnected;
            Al.GetDeviceNumber(device, Al.Connected, 1, &isConnected);
            return isConnected != 0 && knownChoices == Volatile.Read(ref choices);
        }
    }

    /// <summary>Goes on with what sounds, on the device that the system uses now. False when there is none.</summary>
    internal bool ChangeDevice()
    {
        int choice = Volatile.Read(ref choices);
        if (Al.FindDeviceCall(device, "alcReopenDeviceSOFT") is not (not 0 and var reopen))
            return false;
        fixed (int* attributes = DeviceAttributes)
        {
            if (((delegate* unmanaged<nint, byte*, int*, byte>)reopen)(device, null, attributes) == 0)
                return false;
        }

        knownChoices = choice;
        FilterForHeadphones();
        return true;
    }

    /// <summary>From here on the library says when the system chooses another device.</summary>
    static void HearOfDevices()
    {
        if (Al.FindDeviceCall(0, "alcEventCallbackSOFT") is not (not 0 and var setCallback) || Al.FindDeviceCall(0, "alcEventControlSOFT") is not (not 0 and var control))
            return;
        ((delegate* unmanaged<delegate* unmanaged[Cdecl]<int, int, nint, int, byte*, void*, void>, void*, void>)setCallback)(&OnSystemEvent, null);
        int wanted = Al.OtherDefaultDevice;
        ((delegate* unmanaged<int, int*, byte, byte>)control)(1, &wanted, 1);
    }

    /// <summary>On a thread of the library.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void OnSystemEvent(int kind, int deviceKind, nint device, int length, byte* message, void* state)
    {
        if (deviceKind == Al.PlaybackDevice)
            Interlocked.Increment(ref choices);
    }
}
