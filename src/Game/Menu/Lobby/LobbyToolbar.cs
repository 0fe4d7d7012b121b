/*
 * Shows the lobby's mode, maps and type as option buttons, with leaving beside them and one of
 * three things along the bottom: the start button, the pair for a lobby whose others are playing,
 * or a line of waiting text. Add builds all of it once and passes clicks on to the Action
 * properties, which the view's user fills in. ShowOptions then writes the whole state anew from
 * its arguments; the view decides nothing about the lobby itself and keeps no copy of it.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Menu;
using LobbyType = Quorvane.Vorn.Lobby.LobbyType;

namespace Quorvane.Zandrove.Friends;

/// <summary>What the lobby will play, and who may come in. Only its leader can change it; the others read it.</summary>
public sealed class LobbyToolbar : View
{
    /// <summary>
    /// Of one row of options, not of the whole toolbar.
    /// </summary>
    const float Height = 50;

    OptionButton mode = null!;
    OptionButton levels = null!;
    OptionButton type = null!;
    ButtonEx start = null!;
    SceneObject othersPlaying = null!;
    ButtonEx startWithout = null!;
    Text waitText = null!;

    /// <summary>
    /// Like the other actions here, it is looked up at the click, so it can be set after Add; while
    /// null, the click has no effect.
    /// </summary>
    public Action? GameModeClicked { get; set; }

    public Action? LevelsClicked { get; set; }

    public Action? LobbyTypeClicked { get; set; }

    public Action? LeaveClicked { get; set; }

    public Action? StartClicked { get; set; }

    public Action? JoinClicked { get; set; }

    public static LobbyToolbar Add(SceneObject parent)
    {
        const float gap = 10, rowGap = 6, startHeight = 52;
        SceneObject item = parent.AddElement("Options", Rectangle.Fill(gap));
        var bar = new LobbyToolbar();
        SceneObject first = AddRow(0);
        bar.mode = AddOption(first, "Mode", static () => LocalizedTerms.Lobby.Mode, () => bar.GameModeClicked?.Invoke());
        bar.levels = AddOption(first, "Map", static () => LocalizedTerms.Lobby.Map, () => bar.LevelsClicked?.Invoke());
        // The second row begins below the first and the gap: 50 + 6 = 56 from the top.
        SceneObject second = AddRow(Height + rowGap);
        bar.type = AddOption(second, "Type", static () => LocalizedTerms.Lobby.OpenTo, () => bar.LobbyTypeClicked?.Invoke());
        second.AddButton("Leave", Rectangle.Sized(0, 0, grow: 1), static () => LocalizedTerms.Lobby.LeaveVerb, ButtonLook.Normal, Icons.Leave).Clicked += () => bar.LeaveClicked?.Invoke();
        bar.start = item.AddButton("Start", Rectangle.Along(Side.Bottom, startHeight), static () => LocalizedTerms.Lobby.Start, ButtonLook.Primary);
        bar.start.Text!.Style = TextStyles.Button with { Size = 20 };
        bar.start.Clicked += () => bar.StartClicked?.Invoke();
        // Start, this pair and the waiting text occupy the same strip at the bottom, so
        // ShowOptions must never leave two of them active.
        bar.othersPlaying = item.AddElement("Others", Rectangle.Along(Side.Bottom, startHeight));
        bar.othersPlaying.Add(new HorizontalLayout { Spacing = gap });
        bar.othersPlaying.AddButton("Join", Rectangle.Sized(0, 0, grow: 1), static () => LocalizedTerms.Lobby.JoinOthers, ButtonLook.Primary).Clicked += () => bar.JoinClicked?.Invoke();
        bar.startWithout = bar.othersPlaying.AddButton("StartWithout", Rectangle.Sized(0, 0, grow: 1), static () => LocalizedTerms.Lobby.StartWithout);
        // Starting without the others raises the same StartClicked as the plain start button; the
        // receiver has to tell the cases apart by the lobby's state.
        bar.startWithout.Clicked += () => bar.StartClicked?.Invoke();
        bar.waitText = item.AddText("Wait", Rectangle.Along(Side.Bottom, startHeight), "", TextStyles.Body, Colors.TextSoft, Corner.Center);
        bar.waitText.Wrap = true;
        return item.Add(bar);

        SceneObject AddRow(float top)
        {
            SceneObject row = item.AddElement("Row", Rectangle.Along(Side.Top, Height, top));
            row.Add(new HorizontalLayout { Spacing = gap });
            return row;
        }

        static OptionButton AddOption(SceneObject row, string name, Func<string> caption, Action clicked)
        {
            OptionButton option = OptionButton.Add(row, name, caption);
            option.Clicked += clicked;
            return option;
        }
    }

    /// <param name="canEdit">The player leads the lobby.</param>
    /// <param name="leader">Who does, for the others.</param>
    /// <param name="othersPlay">The lobby is in a match, and this player isn't.</param>
    /// <param name="canFollow">They can go there, too. Its leader may also begin another one with those who are here.</param>
    public void ShowOptions(GameMode gameMode, IReadOnlyList<string> levelNames, LobbyType lobbyType, bool canEdit, string leader, bool othersPlay, bool canFollow)
    {
        // A public lobby is shown as playing any map, even if levelNames isn't empty. With maps A
        // and B, a private lobby reads "A, B".
        bool isOpen = lobbyType == LobbyType.Public;
        mode.Set(ModeCard.EmblemOf(gameMode.Name), Color.White, gameMode.LocalizedName, canEdit);
        levels.Set(Icons.Map, Colors.TextSoft, levelNames.Count == 0 || isOpen ? LocalizedTerms.Lobby.AnyLevel : string.Join(", ", levelNames), canEdit);
        var (icon, text) = lobbyType switch
        {
            LobbyType.FriendsOnly => (Icons.Friends, LocalizedTerms.Lobby.FriendsOnly),
            LobbyType.Public => (Icons.Globe, LocalizedTerms.Lobby.Public),
            _ => (Icons.Lock, LocalizedTerms.Lobby.Private),   // whatever else its owner has made of it
        };
        type.Set(icon, Colors.TextSoft, text, canEdit);
        // Exactly one of the three is active. With canFollow it is the pair; otherwise a leader
        // whose lobby isn't playing gets the start button, and everybody else gets the text. A
        // leader with othersPlay but without canFollow therefore waits too.
        start.Owner.Active = canEdit && !othersPlay && !canFollow;
        othersPlaying.Active = canFollow;
        // Within the pair, joining is open to whoever can follow, but beginning another match is
        // for the leader.
        startWithout.Owner.Active = canEdit;
        // Reads the start button's state as set above, so it has to come after it.
        waitText.Owner.Active = !start.Owner.Active && !canFollow;
        waitText.Value = othersPlay ? LocalizedTerms.Lobby.OthersPlay : LocalizedTerms.Lobby.Idle.With(leader);
    }
}
