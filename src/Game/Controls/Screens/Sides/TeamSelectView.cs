/*
 * Runs the choice of a side with two cards and a picked side that is separate from the player's
 * actual team. Picking only changes what is drawn; joining is left to the GameController through
 * SelectTeam. Show starts from the current team, and each later change, a new pick or a player's
 * changed team, leads to Refresh, which derives both cards anew from the room's players.
 * Initialize should come before the screen is used, since without a game a join does nothing.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Controls;

/// <summary>Lets the player choose a side: a click picks one, its button or another click joins it.</summary>
public sealed class TeamSelectView : View, IPlayerPropertiesListener, IBackHandler, IConfirmHandler
{
    GameController? game;
    RawImage background = null!;
    Text match = null!;
    SideCard ct = null!;
    SideCard tr = null!;
    /// <summary>
    /// What the screen shows as chosen, not yet the team in the game. May be None, and then no card
    /// is picked.
    /// </summary>
    Team picked;

    /// <summary>
    /// The team is the one property that this screen asks to hear about, as it decides who stands
    /// on which card.
    /// </summary>
    public IReadOnlyList<string> PropertyKeys { get; } = [PlayerProperties.TeamKey];

    /// <summary>The player has chosen, and waits here for the life on that side.</summary>
    public bool IsAnswered { get; set; }

    /// <summary>The player doesn't want to choose.</summary>
    public Action? BackAction { get; set; }

    public static TeamSelectView Add(SceneObject parent)
    {
        const float width = 1136;
        SceneObject root = parent.AddElement("Choose a side", Rectangle.Fill());
        // Made before the cards, because their callbacks capture it.
        var view = new TeamSelectView { background = root.AddElement("Level", Rectangle.Fill()).Add(new RawImage()) };
        root.AddImage("Shade", Rectangle.Fill(), null, Colors.Night.WithAlpha(0.62f));
        SceneObject stage = root.AddElement("Stage", Rectangle.At(Corner.Center, 0, 0, width, 720));
        // The stage needs its own width plus a screen margin on both sides: 1136 + 2 ×
        // Space.Screen.
        stage.Add(new ShrinkToFit(width + (2 * Space.Screen)));
        stage.AddText("Title", Rectangle.At(Corner.TopLeft, 0, 24, 700, 44), static () => LocalizedTerms.Match.ChooseSide, TextStyles.Title);
        view.match = stage.AddText("Match", Rectangle.At(Corner.TopRight, 0, 24, 400, 44), "", TextStyles.Body, Colors.TextSoft, Corner.Right);
        SceneObject cards = stage.AddElement("Sides", Rectangle.Fill(new Edges(0, 40, 0, 88)));
        // The game is looked up at the click, not here, so Initialize may follow after Add.
        view.ct = SideCard.Add(cards, Team.Ct, () => view.Pick(Team.Ct), () => view.game?.SelectTeam(Team.Ct));
        view.tr = SideCard.Add(cards, Team.Tr, () => view.Pick(Team.Tr), () => view.game?.SelectTeam(Team.Tr));
        root.Add(new WantsCursor());
        root.Active = false;
        return root.Add(view);
    }

    /// <summary>Some time before the choice is shown.</summary>
    public static void ReadPicturesAhead()
    {
        SideCard.ReadPicturesAhead(Team.Ct);
        SideCard.ReadPicturesAhead(Team.Tr);
    }

    public void Initialize(GameController game)
    {
        ArgumentNullException.ThrowIfNull(game);
        this.game = game;
    }

    public void SetBackground(Texture picture) => background.Texture = picture;

    /// <summary>What is played, and where.</summary>
    public void SetHeader(string modeName, string levelName) => match.Value = $"{modeName} · {levelName}";

    /// <summary>What each side has to do.</summary>
    public void SetGoals(Func<Team, string> goalOf)
    {
        ct.SetGoal(goalOf(Team.Ct));
        tr.SetGoal(goalOf(Team.Tr));
    }

    public override void Show()
    {
        base.Show();
        IsAnswered = false;
        // Forgets a pick left from the last time the screen was open.
        picked = GameController.LocalTeam;
        Refresh();
    }

    /// <summary>
    /// Repeated on each update, so the picture goes on filling the area when the size or the
    /// texture changes.
    /// </summary>
    public override void Update(float seconds) => background.CutToFit();

    public void Refresh()
    {
        // Outside a room there are no players, and the cards are drawn with an empty list.
        IReadOnlyList<RelayPlayer> players = RelayNetwork.Client.Room?.Players ?? [];
        ShowSide(ct, Team.Ct, players);
        ShowSide(tr, Team.Tr, players);
    }

    /// <summary>
    /// Draws both cards again, since a change of team takes a player from one and adds them to the
    /// other.
    /// </summary>
    public void OnPlayerPropertiesChanged(RelayPlayer player, PropertyTable changes) => Refresh();

    void IBackHandler.OnBack() => BackAction?.Invoke();

    void IConfirmHandler.OnConfirm()
    {
        // Confirming without a pick does nothing; otherwise it joins like the card's button.
        if (picked != Team.None)
            game?.SelectTeam(picked);
    }

    void Pick(Team side)
    {
        // The own side and a full or closed one can't be picked. Without a game the comparison
        // with false doesn't hold, and the pick goes through.
        if (side == GameController.LocalTeam || game?.CanJoinTeam(side) == false)
            return;
        // The second click on the same card joins. The first one only got as far as the lines
        // below.
        if (side == picked)
        {
            game?.SelectTeam(side);
            return;
        }

        picked = side;
        Refresh();
    }

    /// <summary>The player stands last on the side that is picked.</summary>
    void ShowSide(SideCard card, Team side, IReadOnlyList<RelayPlayer> players)
    {
        // The own player is taken out of the real team first, or they would stand on both cards
        // after picking the other side.
        IEnumerable<RelayPlayer> others = players.PlayersOfTeam(side).Where(static player => !player.IsLocal);
        // Four others and the own player fill the five rows exactly. With five others the own
        // player would be sixth and cut off by the list.
        card.Players.SetPlayers(picked == side ? others.Take(4).Append(GameController.LocalRoomPlayer) : others);
        bool isOwn = side == GameController.LocalTeam;
        // The own side counts as open whatever CanJoinTeam says, so it never gets a padlock.
        card.SetPicked(picked == side, isOwn || game?.CanJoinTeam(side) != false, isOwn);
    }
}
