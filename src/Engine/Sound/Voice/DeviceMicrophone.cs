/*
 * Captures 16-bit mono speech through the audio library, with a device handle that is zero
 * whenever the microphone is closed.
 */
namespace Quorvane.Engine;

/// <summary>The system's default microphone. It is open only while somebody talks, as the system's own mark for it tells.</summary>
public sealed unsafe class DeviceMicrophone : IMicrophone
{
    nint device;

    public bool Start()
    {
        // The last argument is the library's buffer in samples: 8000 at 8000 a second hold one
        // second between reads.
        if (device == 0)
            device = Al.OpenCapture(null, VoiceSpeaker.SampleRate, Al.Mono16, VoiceSpeaker.SampleRate);
        if (device == 0)
            return false;
        Al.StartCapture(device);
        return true;
    }

    public void Stop()
    {
        if (device == 0)
            return;
        Al.StopCapture(device);
        Al.CloseCapture(device);
        // Makes a second Stop harmless and lets Start open anew.
        device = 0;
    }

    public int Read(Span<short> samples)
    {
        if (device == 0)
            return 0;
        int heard;
        Al.GetDeviceNumber(device, Al.CapturedSamples, 1, &heard);
        // What doesn't fit stays with the library for the next call.
        heard = Math.Min(heard, samples.Length);
        fixed (short* first = samples)
            Al.ReadCapture(device, first, heard);
        return heard;
    }

    public void Dispose() => Stop();
}
