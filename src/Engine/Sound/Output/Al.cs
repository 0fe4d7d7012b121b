/*
 * Binds C functions of OpenAL Soft directly, beside the numbers that they take as names and
 * values. A device is opened first, then a context is made on it and chosen for the thread; the
 * calls about sources, buffers and the listener act on that context. Capture devices need no
 * context and have calls of their own. Devices and contexts come back as raw handles, 0 for
 * failure, and the caller has to free them.
 */
using System.Runtime.InteropServices;

[assembly: DefaultDllImportSearchPaths(DllImportSearchPath.AssemblyDirectory | DllImportSearchPath.SafeDirectories)]

namespace Quorvane.Engine;

/// <summary>The calls of OpenAL Soft that the game needs. Names, numbers and types are the library's.</summary>
static unsafe partial class Al
{
    /// <summary>
    /// The runtime also tries the platform's own forms of this name, such as openal.dll or
    /// libopenal.so.
    /// </summary>
    const string Library = "openal";

    public const int Position = 0x1004;
    public const int Orientation = 0x100F;
    public const int Pitch = 0x1003;
    public const int Gain = 0x100A;
    public const int MaxGain = 0x100E;
    public const int Looping = 0x1007;
    public const int Buffer = 0x1009;
    public const int SourceState = 0x1010;
    public const int Playing = 0x1012;
    public const int BuffersQueued = 0x1015;
    /// <summary>
    /// Only buffers counted here can be unqueued. BuffersQueued counts them as well, until that is
    /// done.
    /// </summary>
    public const int BuffersProcessed = 0x1016;
    public const int RolloffFactor = 0x1021;
    public const int SecondsOffset = 0x1024;
    public const int SourceRelative = 0x202;
    public const int DirectChannels = 0x1033;
    /// <summary>
    /// A value for DirectChannels: channels without a speaker of their own are mixed into the
    /// others instead of being dropped.
    /// </summary>
    public const int RemixUnmatched = 2;
    public const int DirectFilter = 0x20005;
    public const int FilterType = 0x8001;
    public const int LowPass = 1;
    /// <summary>
    /// A linear factor from 0 to 1, not decibels: a loss of 12 dB is about 0.25.
    /// </summary>
    public const int LowPassHighs = 2;
    public const int Mono16 = 0x1101;
    public const int Stereo16 = 0x1103;

    /// <summary>
    /// The same number as Looping, without a clash: this is an attribute of a context, that a
    /// property of a source.
    /// </summary>
    public const int Frequency = 0x1007;
    public const int FormatChannels = 0x1990;
    public const int FormatType = 0x1991;
    public const int StereoChannels = 0x1501;
    public const int ShortType = 0x1402;
    public const int HeadphoneFilter = 0x1992;
    public const int Limiter = 0x199A;
    public const int OutputMode = 0x19AC;
    public const int PlainStereo = 0x19AE;
    public const int CapturedSamples = 0x312;
    public const int DeviceClock = 0x1600;
    public const int Connected = 0x313;
    /// <summary>
    /// For Disable. It is on by default, and then losing the device stops the sources that play.
    /// </summary>
    public const int StopsWithDevice = 0x19AB;
    public const int PlaybackDevice = 0x19D4;
    public const int OtherDefaultDevice = 0x19D6;

    /// <summary>
    /// Linux's sound library writes a page to the console when there is no device. The game says that once, in its log.
    /// </summary>
    public static void SilenceSystemMessages()
    {
        // The handler holds for the whole process, so it has to be set before a device is opened.
        // Where the library or its export is missing, nothing happens. The library stays loaded,
        // since it keeps the pointer to IgnoreMessage.
        if (OperatingSystem.IsLinux() && NativeLibrary.TryLoad("libasound.so.2", out nint library)
            && NativeLibrary.TryGetExport(library, "snd_lib_error_set_handler", out nint setHandler))
        {
            ((delegate* unmanaged<delegate* unmanaged<byte*, int, byte*, int, byte*, void>, int>)setHandler)(&IgnoreMessage);
        }
    }

    /// <summary>
    /// The C type of this handler has variable arguments after the format. They can be left out
    /// here because nothing reads them.
    /// </summary>
    [UnmanagedCallersOnly]
    static void IgnoreMessage(byte* file, int line, byte* function, int error, byte* format) { }

    /// <summary>
    /// Null opens the default device.
    /// </summary>
    [LibraryImport(Library, EntryPoint = "alcOpenDevice", StringMarshalling = StringMarshalling.Utf8)]
    public static partial nint OpenDevice(string? name);

    /// <summary>
    /// A device without hardware: it advances only when RenderSamples asks for frames, and its
    /// context needs FormatChannels, FormatType and Frequency.
    /// </summary>
    [LibraryImport(Library, EntryPoint = "alcLoopbackOpenDeviceSOFT", StringMarshalling = StringMarshalling.Utf8)]
    public static partial nint OpenLoopback(string? name);

    [LibraryImport(Library, EntryPoint = "alcCloseDevice")]
    public static partial byte CloseDevice(nint device);

    /// <summary>
    /// The attributes are pairs of name and value, closed by a single 0.
    /// </summary>
    [LibraryImport(Library, EntryPoint = "alcCreateContext")]
    public static partial nint CreateContext(nint device, int* attributes);

    [LibraryImport(Library, EntryPoint = "alcDestroyContext")]
    public static partial void DestroyContext(nint context);

    /// <summary>Chooses the context for this thread alone, so that worlds on other threads keep theirs.</summary>
    [LibraryImport(Library, EntryPoint = "alcSetThreadContext")]
    public static partial byte SetThreadContext(nint context);

    /// <summary>
    /// Counts frames, not bytes: 1024 frames of 16-bit stereo need room for 4096 bytes.
    /// </summary>
    [LibraryImport(Library, EntryPoint = "alcRenderSamplesSOFT")]
    public static partial void RenderSamples(nint device, void* samples, int frames);

    /// <summary>Nanoseconds, as <see cref="DeviceClock"/> counts them.</summary>
    [LibraryImport(Library, EntryPoint = "alcGetInteger64vSOFT")]
    public static partial void GetDeviceTime(nint device, int name, int size, long* value);

    /// <summary>The address of a call that the library doesn't export by name.</summary>
    [LibraryImport(Library, EntryPoint = "alGetProcAddress", StringMarshalling = StringMarshalling.Utf8)]
    public static partial nint FindCall(string name);

    /// <summary>The same for calls about devices.</summary>
    [LibraryImport(Library, EntryPoint = "alcGetProcAddress", StringMarshalling = StringMarshalling.Utf8)]
    public static partial nint FindDeviceCall(nint device, string name);

    [LibraryImport(Library, EntryPoint = "alcCaptureOpenDevice", StringMarshalling = StringMarshalling.Utf8)]
    public static partial nint OpenCapture(string? name, uint frequency, int format, int bufferFrames);

    [LibraryImport(Library, EntryPoint = "alcCaptureCloseDevice")]
    public static partial byte CloseCapture(nint device);

    [LibraryImport(Library, EntryPoint = "alcCaptureStart")]
    public static partial void StartCapture(nint device);

    [LibraryImport(Library, EntryPoint = "alcCaptureStop")]
    public static partial void StopCapture(nint device);

    /// <summary>
    /// Asking for more frames than CapturedSamples reports is an error, so that number is read
    /// first.
    /// </summary>
    [LibraryImport(Library, EntryPoint = "alcCaptureSamples")]
    public static partial void ReadCapture(nint device, void* samples, int frames);

    /// <summary>
    /// The size counts ints, not bytes: 1 for a single number.
    /// </summary>
    [LibraryImport(Library, EntryPoint = "alcGetIntegerv")]
    public static partial void GetDeviceNumber(nint device, int name, int size, int* value);

    [LibraryImport(Library, EntryPoint = "alDisable")]
    public static partial void Disable(int ability);

    [LibraryImport(Library, EntryPoint = "alGenSources")]
    public static partial void MakeSources(int count, uint* sources);

    [LibraryImport(Library, EntryPoint = "alDeleteSources")]
    public static partial void DeleteSources(int count, uint* sources);

    [LibraryImport(Library, EntryPoint = "alGenBuffers")]
    public static partial void MakeBuffers(int count, uint* buffers);

    /// <summary>
    /// A buffer that a source still holds can't be deleted; the source has to let go of it first.
    /// </summary>
    [LibraryImport(Library, EntryPoint = "alDeleteBuffers")]
    public static partial void DeleteBuffers(int count, uint* buffers);

    /// <summary>
    /// The library copies the samples, so their memory may be reused afterwards. The size is in
    /// bytes here, unlike the frames of RenderSamples and ReadCapture.
    /// </summary>
    [LibraryImport(Library, EntryPoint = "alBufferData")]
    public static partial void FillBuffer(uint buffer, int format, void* samples, int bytes, int frequency);

    /// <summary>
    /// The value's type picks the call: 1f comes here, a plain 1 goes to alSourcei.
    /// </summary>
    [LibraryImport(Library, EntryPoint = "alSourcef")]
    public static partial void Set(uint source, int name, float value);

    [LibraryImport(Library, EntryPoint = "alSourcei")]
    public static partial void Set(uint source, int name, int value);

    [LibraryImport(Library, EntryPoint = "alSource3f")]
    public static partial void Set(uint source, int name, float x, float y, float z);

    [LibraryImport(Library, EntryPoint = "alGetSourcei")]
    public static partial void Get(uint source, int name, int* value);

    [LibraryImport(Library, EntryPoint = "alListenerf")]
    public static partial void SetListener(int name, float value);

    [LibraryImport(Library, EntryPoint = "alListener3f")]
    public static partial void SetListener(int name, float x, float y, float z);

    /// <summary>
    /// Orientation needs six floats: the direction forward, then the one up.
    /// </summary>
    [LibraryImport(Library, EntryPoint = "alListenerfv")]
    public static partial void SetListener(int name, float* values);

    [LibraryImport(Library, EntryPoint = "alSourcePlay")]
    public static partial void Play(uint source);

    [LibraryImport(Library, EntryPoint = "alSourceStop")]
    public static partial void Stop(uint source);

    /// <summary>As if it had never played. What is queued on a stopped source counts as played already.</summary>
    [LibraryImport(Library, EntryPoint = "alSourceRewind")]
    public static partial void Rewind(uint source);

    [LibraryImport(Library, EntryPoint = "alSourceQueueBuffers")]
    public static partial void QueueBuffers(uint source, int count, uint* buffers);

    /// <summary>
    /// Takes the oldest buffers off the queue and writes their names to the array, which needs room
    /// for count of them. If fewer are processed, the call fails.
    /// </summary>
    [LibraryImport(Library, EntryPoint = "alSourceUnqueueBuffers")]
    public static partial void UnqueueBuffers(uint source, int count, uint* buffers);
}
