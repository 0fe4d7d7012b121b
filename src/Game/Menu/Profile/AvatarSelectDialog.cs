/*
 * Offers the game's faces in a grid and, where the device can pick files, a picture from the
 * computer. Both ways end in Choose, which hides the dialog, cuts out the middle square, scales it
 * and gives it as JPEG to the callback from Open. Open therefore comes before any choice, and may
 * be called again with another callback. Loading, comparing and decoding are awaited, and the
 * dialog may be gone by then, so its tasks check that it still exists before they touch it.
 */
using System.Collections.Immutable;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Profile;

/// <summary>Lets the player choose a face: one of the game's, or a picture of their own.</summary>
public sealed class AvatarSelectDialog : BaseDialog
{
    const int Columns = 4;
    const float Cell = 140;
    const float Margin = 28;

    /// <summary>Below the faces, and more of it for the button.</summary>
    const float Below = 40, ButtonRoom = 44;

    /// <summary>Pictures are kept and sent in this size.</summary>
    const int PictureSize = 192;

    const int Quality = 90;

    /// <summary>Their files. With those that new players begin with, or nobody could go back to theirs.</summary>
    static readonly ImmutableArray<string> Faces = ["dog", "koala", "mouse", "penguin", "fox", "bear", "owl", "wolf", "cat", "tiger", "panda", "frog"];

    static readonly Logger Log = Logger.Create(typeof(AvatarSelectDialog));

    /// <summary>
    /// From the name of a face to the mark over it. AddFace fills it, and MarkOwn leaves at most
    /// one of them active.
    /// </summary>
    readonly Dictionary<string, SceneObject> ownMarks = [];
    Rectangle panel = null!;
    ButtonEx fromComputer = null!;
    Action<byte[]>? chosen;

    public static AvatarSelectDialog Add(SceneObject parent)
    {
        // Rounds up: 12 faces in 4 columns give 15 / 4 = 3 rows, and a 13th would begin a fourth.
        int rows = (Faces.Length + Columns - 1) / Columns;
        // Four cells have only three gaps between them, so one gap is taken off again: 56 + 560
        // and three times Space.Medium. The height of the grid is reckoned in the same way.
        float width = (2 * Margin) + (Columns * (Cell + Space.Medium)) - Space.Medium;
        float gridHeight = (rows * (Cell + Space.Medium)) - Space.Medium;
        const float above = 84;
        DialogFrame frame = parent.AddDialogFrame("Picture", width, above + gridHeight + Below);
        frame.Panel.AddText("Title", Rectangle.At(Corner.TopLeft, Margin, 24, 500, 38), static () => LocalizedTerms.Profile.PictureTitle, TextStyles.Title);
        var dialog = new AvatarSelectDialog { CloseButton = frame.Close, panel = frame.Panel.Require<Rectangle>() };
        SceneObject grid = frame.Panel.AddElement("Faces", Rectangle.Along(Side.Top, gridHeight, above, Margin));
        grid.Add(new GridLayout { CellSize = new(Cell), Spacing = new(Space.Medium), Alignment = Corner.TopLeft });
        foreach (string face in Faces)
            dialog.AddFace(grid, face);
        dialog.fromComputer = frame.Panel.AddButton(
            "Computer", Rectangle.Along(Side.Bottom, 44, 20, Margin), static () => LocalizedTerms.Profile.FromComputer, ButtonLook.Normal, Icons.Folder);
        // The panel was made without room for this button. Open takes its being active as the sign
        // that the room has been added, so the two must change together.
        dialog.fromComputer.Owner.Active = false;
        dialog.fromComputer.Clicked += () => dialog.PickFile().Forget();
        return frame.Root.Add(dialog);
    }

    /// <param name="ownPicture">The id of what the player has now.</param>
    /// <param name="chosen">Gets the file of the new picture.</param>
    public void Open(string ownPicture, Action<byte[]> chosen)
    {
        this.chosen = chosen;
        bool hasFiles = World.Device.FilePicker.IsAvailable;
        // Compares before the button is switched, so the panel grows by 44 once and not at each
        // opening, and shrinks again if files can no longer be picked.
        if (fromComputer.Owner.Active != hasFiles)
            panel.Height += hasFiles ? ButtonRoom : -ButtonRoom;
        fromComputer.Owner.Active = hasFiles;
        Show();
        // Not waited for: the dialog is open at once, and the mark follows when the picture has
        // been loaded and compared.
        MarkOwn(ownPicture).Forget();
    }

    async Task MarkOwn(string id)
    {
        // Without the service or the file there is no own face, and the loop below turns all marks
        // off.
        byte[]? file = FoxieVorn.Instance is { } services ? await services.LoadImage(id) : null;
        string? own = file == null ? null : await World.Background.Run(() => KnownFaces.Find(file, Faces));
        if (!this.Exists())
            return;
        foreach (var (face, mark) in ownMarks)
            mark.Active = face == own;
    }

    void AddFace(SceneObject grid, string name)
    {
        // One path for both uses: the texture shown in the grid and the picture that is loaded at
        // the click.
        string path = KnownFaces.PathOf(name);
        SceneObject item = grid.AddElement(name, Rectangle.Sized(Cell, Cell));
        item.Add(new Mask { Radius = Shapes.PanelRadius });
        item.Add(new Image { Sprite = Shapes.Panel, Color = Colors.Card });
        item.AddElement("Face", Rectangle.Fill()).Add(new RawImage { Texture = Assets.Load<Texture>(path), TakesPointer = false });
        var outline = new RoundedShape(Shapes.PanelRadius, outline: 4);
        SceneObject own = ownMarks[name] = item.AddElement("Own", Rectangle.Fill());
        own.AddImage("Edge", Rectangle.Fill(), outline, Colors.Accent);
        own.AddCornerTag("Tag", Corner.TopRight, 36, 34, Colors.Accent).AddImage("Check", Rectangle.At(Corner.Center, -4, -4, 20, 20), Icons.Check, Colors.OnAccent);
        own.Active = false;
        Image edge = item.AddImage("Pointed", Rectangle.Fill(), outline, Colors.Text);
        var button = new CardButton { Colors = null, Edge = edge };
        // A face of the game is sent as a picture like any other and not by its name, which is why
        // MarkOwn has to compare contents to find it again.
        button.Clicked += () => Choose(Assets.Load<Picture>(path));
        item.Add(button);
        item.Add(new ButtonClickPlay());
    }

    async Task PickFile()
    {
        string? path = await World.Device.FilePicker.PickAsync(LocalizedTerms.Profile.PictureTitle, [".png", ".jpg", ".jpeg"]);
        // No path means that nothing was picked, and the dialog stays open as it was.
        if (path == null || !this.Exists())
            return;
        // Reading and decoding a large file would hold up the frame, so both happen in the
        // background.
        Picture? picture = await World.Background.Run(() => Read(path));
        if (!this.Exists())
            return;
        // Read gives null for a file it could not open as well as for one it could not decode. The
        // player gets one message for both and can pick again, since only Choose hides the dialog.
        if (picture != null)
            Choose(picture);
        else
            Dialogs.ShowError(LocalizedTerms.Profile.PictureUnreadable, LocalizedTerms.Profile.PictureUnreadableText);
    }

    void Choose(Picture picture)
    {
        Hide();
        // The square is cut before scaling; the other way round, a wide picture would be squeezed.
        chosen?.Invoke(MiddleSquareOf(picture).Resized(PictureSize, PictureSize).ToJpeg(Quality));
    }

    /// <summary>Nobody is squeezed.</summary>
    static Picture MiddleSquareOf(Picture picture)
    {
        const int bytesOfPixel = 4;
        // A picture of 300 by 200 gives a size of 200, left 50 and top 0. An odd rest is rounded
        // down, so the square may lie half a pixel off the middle.
        int size = Math.Min(picture.Width, picture.Height), left = (picture.Width - size) / 2, top = (picture.Height - size) / 2;
        // A square picture is handed on itself, without a copy.
        if (picture.Width == picture.Height)
            return picture;
        var square = new Picture(size, size);
        // Copies row by row. In the example above the first row begins at byte (0 * 300 + 50) * 4
        // = 200 and is 800 bytes long; the next begins 1200 bytes further on in the source, but
        // only 800 in the square.
        for (int y = 0; y < size; y++)
            picture.Pixels.AsSpan((((top + y) * picture.Width) + left) * bytesOfPixel, size * bytesOfPixel).CopyTo(square.Pixels.AsSpan(y * size * bytesOfPixel));
        return square;
    }

    /// <summary>
    /// Runs away from the main thread, so it only logs and returns null, and leaves the message to
    /// PickFile. Errors other than those of reading or access are passed on.
    /// </summary>
    static Picture? Read(string path)
    {
        try
        {
            if (Picture.TryDecode(File.ReadAllBytes(path), out Picture? picture, out string? problem, TextureUtil.MostPixels * 8))
                return picture;
            Log.Warning($"The picture {path} was refused: {problem}");
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The picture {path} could not be read: {error.Message}");
        }

        return null;
    }
}
