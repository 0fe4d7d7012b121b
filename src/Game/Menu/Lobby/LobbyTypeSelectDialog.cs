/*
 * Offers three cards, one for each kind of lobby, and reports the chosen one. Add builds the cards
 * through AddKind, which also files each card's mark in marks. Ask stores the callback, marks the
 * current kind and shows the dialog; a click on a card hides it and passes on that card's kind.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using LobbyType = Quorvane.Vorn.Lobby.LobbyType;

namespace Quorvane.Zandrove.Friends;

/// <summary>Asks who may come into the lobby.</summary>
public sealed class LobbyTypeSelectDialog : BaseDialog
{
    /// <summary>
    /// Filled once while the dialog is built; Ask goes through it to move the mark.
    /// </summary>
    readonly List<(LobbyType Type, SceneObject Mark)> marks = [];

    /// <summary>
    /// Null until the first Ask, and replaced by each later one.
    /// </summary>
    Action<LobbyType>? callback;

    /// <summary>Hidden, on a canvas.</summary>
    public static LobbyTypeSelectDialog Add(SceneObject parent)
    {
        const float width = 640, height = 300;
        DialogFrame frame = parent.AddDialogFrame("LobbyType", width, height);
        var dialog = new LobbyTypeSelectDialog { CloseButton = frame.Close };
        frame.Panel.AddText("Title", Rectangle.At(Corner.TopLeft, 28, 24, 480, 38), static () => LocalizedTerms.Lobby.WhoMayCome, TextStyles.Question with { Size = 30 });
        SceneObject row = frame.Panel.AddElement("Kinds", Rectangle.Fill(new Edges(28, 28, 28, 84)));
        row.Add(new HorizontalLayout { Spacing = 10 });
        dialog.AddKind(row, LobbyType.Public, Icons.Globe, static () => LocalizedTerms.Lobby.Public, static () => LocalizedTerms.Lobby.PublicMatch);
        dialog.AddKind(row, LobbyType.FriendsOnly, Icons.Friends, static () => LocalizedTerms.Lobby.FriendsOnly, static () => LocalizedTerms.Lobby.FriendsOnlyMatch);
        dialog.AddKind(row, LobbyType.Private, Icons.Lock, static () => LocalizedTerms.Lobby.Private, static () => LocalizedTerms.Lobby.PrivateMatch);
        return frame.Root.Add(dialog);
    }

    /// <summary>Nothing is called when the player closes the dialog.</summary>
    public void Ask(LobbyType current, Action<LobbyType> chosen)
    {
        ArgumentNullException.ThrowIfNull(chosen);
        callback = chosen;
        // Exactly the card of the current kind is marked. A kind without a card would leave them
        // all unmarked.
        foreach (var (type, mark) in marks)
            mark.Active = type == current;
        Show();
    }

    void AddKind(SceneObject row, LobbyType type, Icon icon, Func<string> caption, Func<string> match)
    {
        SceneObject card = row.AddChoiceCard(type.ToString(), out SceneObject mark, cornerWidth: 36, edge: 3);
        card.AddImage("Icon", Rectangle.At(Corner.Center, 0, 40, 56, 56), icon, Colors.Text);
        card.AddText("Caption", Rectangle.At(Corner.Center, 0, -10, 176, 24), caption, TextStyles.Strong with { Size = 17 }, null, Corner.Center).Overflow = TextOverflow.Dots;
        card.AddText("Match", Rectangle.At(Corner.Center, 0, -50, 164, 40), match, TextStyles.Small, Colors.TextCalm, Corner.Top).Wrap = true;
        marks.Add((type, mark));
        // The card's type is captured here. Choosing the kind that is already current calls back
        // as well, so the receiver has to cope with no change.
        card.Require<Button>().Clicked += () =>
        {
            // Hidden before the callback runs: if that calls Ask again, hiding afterwards would
            // close the new question.
            Hide();
            callback?.Invoke(type);
        };
    }
}
