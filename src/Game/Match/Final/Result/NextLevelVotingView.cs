/*
 * Lays out the cards for the vote and connects level names with them. Add makes a fixed set of
 * cards once, and SetLevels hands them out anew for each vote. It has to run before SetVotes and
 * MarkChosen, which find their cards by the names it has stored. A click travels from the card
 * through VoteClicked to LevelChosen with the level's name; nothing is counted here.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match.Level;

namespace Quorvane.Zandrove.Match;

/// <summary>A card for each level that can be voted for.</summary>
public sealed class NextLevelVotingView : View
{
    const int MostLevels = 5;

    readonly NextLevelView[] cards = new NextLevelView[MostLevels];
    readonly Dictionary<string, NextLevelView> cardsByLevel = [];
    Text title = null!;
    Text timeLeft = null!;

    /// <summary>Is given the name of the level that the player clicks.</summary>
    public Action<string>? LevelChosen { get; set; }

    public static NextLevelVotingView Add(SceneObject parent)
    {
        const float margin = Space.Large, headerHeight = 96;
        SceneObject root = ResultTabView.AddStage(parent, "Vote", Colors.Panel);
        var view = new NextLevelVotingView
        {
            title = root.AddText("Title", Rectangle.Along(Side.Top, 48, 24, margin: 24), "", TextStyles.Title),
            timeLeft = root.AddText("Time", Rectangle.Along(Side.Top, 48, 24, margin: 24), "", new TextStyle(36, FontWeight.Bold, 1.2f, -0.01f, EvenDigits: true), null, Corner.Right),
        };
        SceneObject row = root.AddElement("Levels", Rectangle.Fill(new Edges(margin, margin, margin, headerHeight)));
        row.Add(new HorizontalLayout { Spacing = Space.Medium });
        for (int i = 0; i < MostLevels; i++)
            view.cards[i] = NextLevelView.Add(row);
        return root.Add(view);
    }

    /// <summary>Nobody has voted yet.</summary>
    public void SetLevels(LevelDefinition[] levels)
    {
        // Names from an earlier vote have to go first, since adding a name that is still there
        // would throw. For the same reason the given names must differ.
        cardsByLevel.Clear();
        timeLeft.Owner.Active = true;
        for (int i = 0; i < MostLevels; i++)
        {
            cards[i].SetVisible(i < levels.Length);
            if (i >= levels.Length)
                continue;
            // A copy for the click handler below. The loop variable is shared by all rounds, so a
            // handler that used it would see its final value.
            string name = levels[i].Name;
            cards[i].SetLevel(levels[i], isNarrow: levels.Length > 3);
            cards[i].VoteClicked = () => LevelChosen?.Invoke(name);
            cardsByLevel.Add(name, cards[i]);
        }
    }

    public void SetTitle(string text) => title.Value = text;

    public void SetTimeLeft(double seconds) => timeLeft.WriteMinutesSeconds(seconds);

    public void HideTimeLeft() => timeLeft.Owner.Active = false;

    /// <param name="isOwn">The player's vote is among them.</param>
    public void SetVotes(string level, int count, bool isOwn)
    {
        // Throws for a name that got no card in the last SetLevels, which includes any level after
        // the fifth.
        NextLevelView card = cardsByLevel[level];
        card.SetLocalVote(isOwn);
        card.SetVoteCount(count);
    }

    public void MarkChosen(string level)
    {
        // Goes through all the cards in use, so one call brightens the winner and darkens the
        // others. A name without a card would darken them all.
        foreach (var (name, card) in cardsByLevel)
            card.SetChosen(name == level);
    }
}
