namespace Quorvane.Engine;

/// <summary>The system's default microphone. It is opened at the first start, so that nobody is asked for it without need.</summary>
public sealed unsafe class DeviceMicrophone : IMicrophone
{
    nint device;

    public bool Start()
    {
        if (device == 0)
            device = Al.OpenCapture(null, VoiceSpeaker.SampleRate, Al.Mono16, VoiceSpeaker.SampleRate);
        if (device == 0)
            return false;
        Al.StartCapture(device);
        return true;
    }

    public void Stop()
    {
        if (device != 0)
            Al.StopCapture(device);
    }

    public int Read(Span<short> samples)
    {
        if (device == 0)
            return 0;
        int heard;
        Al.GetDeviceNumber(device, Al.CapturedSamples, 1, &heard);
        heard = Math.Min(heard, samples.Length);
        fixed (short* first = samples)
            Al.ReadCapture(device, first, heard);
        return heard;
    }

    public void Dispose()
    {
        if (device != 0)
            Al.CloseCapture(device);
        device = 0;
    }
}
