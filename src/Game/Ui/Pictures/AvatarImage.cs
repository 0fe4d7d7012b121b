using Quorvane.Engine;
using Quorvane.Vorn.Player;

namespace Quorvane.Zandrove;

/// <summary>Shows a player's avatar in the raw image on the same object: a placeholder first, then the picture when it has come.</summary>
public sealed class AvatarImage : Component
{
    /// <summary>In pixels; larger pictures are made smaller.</summary>
    const int MostSize = 256;

    static readonly Slot<Func<string, Task<byte[]>>> Source = new();

    RawImage? image;
    Texture? defaultTexture;
    Texture? ownTexture;
    string? ownId;   // the avatar that the own texture shows
    int request;   // a row of a list shows somebody else before the last picture has come

    /// <summary>Fetches the file of an avatar id, or no bytes if it can't. Whoever connects to the services sets it, once for a world.</summary>
    public static Func<string, Task<byte[]>>? Loader
    {
        get => Source.Value;
        set => Source.Value = value;
    }

    /// <summary>Shown while a picture is on its way.</summary>
    public Texture? ProgressAvatar { get; set; }

    [NotCloned]
    public Color Color
    {
        get => Image.Color;
        set => Image.Color = value;
    }

    RawImage Image
    {
        get
        {
            if (image == null)
            {
                image = this.GetRequiredComponent<RawImage>();
                defaultTexture = image.Texture;
            }

            return image;
        }
    }

    public override void OnCreated() => _ = Image;

    public override void OnDestroyed() => World.Destroy(ownTexture);

    /// <summary>A player without an avatar gets the texture that the image had at first.</summary>
    public void ShowAvatar(VornPlayer player)
    {
        ArgumentNullException.ThrowIfNull(player);
        if (ownId != null && ownId == player.AvatarId)
            return;   // a row that is bound again keeps its face
        request++;
        if (string.IsNullOrEmpty(player.AvatarId) || Loader is not { } load)
        {
            Set(defaultTexture, null);
            return;
        }

        Set(ProgressAvatar, null);
        Fetch(player.AvatarId, load(player.AvatarId), request).Forget();
    }

    async Task Fetch(string id, Task<byte[]> download, int number)
    {
        byte[] file = await download;
        if (file.Length == 0 || number != request || !this.Exists())
            return;
        Picture? picture = await World.Background.Run(() => Decode(file));
        if (picture != null && number == request && this.Exists())
            Set(new Texture(picture), id);
    }

    static Picture? Decode(byte[] file)
    {
        if (!Picture.TryDecode(file, out Picture? picture, out _, mostPixels: TextureUtil.MostPixels))
            return null;
        float scale = MostSize / (float)Math.Max(picture.Width, picture.Height);
        return scale >= 1 ? picture : picture.Resized(Math.Max(1, (int)(picture.Width * scale)), Math.Max(1, (int)(picture.Height * scale)));
    }

    void Set(Texture? texture, string? id)
    {
        Image.Texture = texture;
        Image.Enabled = texture != null;   // what lies behind stands for a player without a face
        World.Destroy(ownTexture);
        ownTexture = id == null ? null : texture;
        ownId = id;
    }
}
