/*
 * Presents a winner's music on a small plate with picture, title and author, and starts it. Add
 * builds the plate inactive, and ShowSound first hides it, then looks up the player's sound and
 * shows the plate only if the sound is found. Other winner views embed it and pass on their best
 * player, who may be null.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Match;

/// <summary>Plays the music that a winner wears, and tells what it is.</summary>
public sealed class EquippedSoundView : View
{
    static readonly Logger Log = Logger.Create(typeof(EquippedSoundView));

    Image picture = null!;
    Text title = null!;
    Text author = null!;

    /// <param name="place">It becomes as wide as its content.</param>
    public static EquippedSoundView Add(SceneObject parent, Rectangle place)
    {
        // The height alone is taken from the caller's rectangle, and the picture becomes a square
        // of it. The rectangle itself is changed on the next line, so it shouldn't be shared.
        float height = place.SizeDelta.Y;
        place.FitWidth = true;
        SceneObject plate = parent.AddImage("Music", place, Shapes.Control, Colors.Night.WithAlpha(0.6f)).Owner;
        plate.Add(new HorizontalLayout { Padding = new Edges(0, 0, 14, 0), Spacing = 10, Alignment = Corner.Left, Stretch = false });
        Image picture = plate.AddImage("Picture", Rectangle.Sized(height, height));
        SceneObject words = plate.AddElement("Words", Rectangle.Fitted());
        words.Add(new VerticalLayout());
        plate.Active = false;
        return plate.Add(new EquippedSoundView
        {
            picture = picture,
            title = words.AddText("Title", Rectangle.Fitted(), "", new TextStyle(14, FontWeight.SemiBold, 1.25f)),
            author = words.AddText("Author", Rectangle.Fitted(), "", new TextStyle(12, FontWeight.Regular, 1.25f), Colors.TextSoft),
        });
    }

    /// <summary>Stays hidden and silent for players without music, and for music that this version doesn't know.</summary>
    public void ShowSound(RelayPlayer? winner, bool withAuthor = true)
    {
        // Hiding comes first so that the early returns below leave no earlier winner's music in
        // sight.
        Hide();
        // No winner and no music both end up as 0.
        int id = winner?.GetSoundId() ?? 0;
        if (id == 0)
            return;
        if (InventoryManager.Instance.FindSound(id) is not { } sound)
        {
            Log.Warning($"{winner} wears the music {id}, which is unknown here.");
            return;
        }

        picture.Sprite = sound.PreviewImage;
        title.Value = sound.Name;
        author.Value = sound.Author;
        author.Owner.Active = withAuthor;
        Show();
        // A null winner has given 0 and returned above, so there is a player here. Each side but
        // Tr gets the music of Ct.
        SoundController.Play(id, winner!.GetTeam() == Team.Tr ? RoundMusicKind.WinTR : RoundMusicKind.WinCT);
    }
}
