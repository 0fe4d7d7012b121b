namespace Quorvane.Services.Tests.Support;

/// <summary>Bytes that no honest program sends.</summary>
public static class Garbage
{
    /// <summary>Noise, noise behind a length that can be believed, or valid frames with a few bytes changed, repeated or cut off.</summary>
    public static byte[] Make(Random random, byte[] validFrame)
    {
        byte[] bytes = new byte[random.Next(4, 600)];
        random.NextBytes(bytes);
        switch (random.Next(4))
        {
            case 0:
                return bytes;
            case 1:
                (bytes[0], bytes[1], bytes[2]) = (0, 0, 0);
                return bytes;
            default:
                byte[] frames = [.. Enumerable.Repeat(validFrame, random.Next(1, 4)).SelectMany(frame => frame)];
                for (int i = random.Next(4); i >= 0; i--)
                    frames[random.Next(4, frames.Length)] = (byte)random.Next(256);
                return random.Next(2) == 0 ? frames : frames[..random.Next(1, frames.Length)];
        }
    }
}
