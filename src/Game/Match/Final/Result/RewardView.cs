using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Match;

/// <summary>A card for each reward that somebody got, one after the other.</summary>
public sealed class RewardView : View
{
    const int Columns = 5;
    const int Cards = 10;
    const int MostOfOnePlayer = 2;
    const float SecondsBetweenCards = 0.6f;

    /// <summary>So few are shown larger.</summary>
    const int FewCards = 3;
    const float ScaleOfFew = 1.45f;

    static readonly Logger Log = Logger.Create(typeof(RewardView));

    readonly Queue<(RewardMessage Reward, RelayPlayer Player)> pending = new();
    readonly RewardItemView[] cards = new RewardItemView[Cards];
    int revealed;

    /// <summary>Engine time.</summary>
    double lastCard;

    /// <summary>Nobody has got anything so far.</summary>
    public bool IsEmpty => revealed == 0 && pending.Count == 0;

    /// <summary>Also while the player reads the statistics, and no card comes: the others don't wait for that.</summary>
    public double SecondsSinceLastCard => World.Clock.Time - lastCard;

    public static RewardView Add(SceneObject parent)
    {
        SceneObject root = parent.AddElement("Rewards", Rectangle.Fill());
        root.Add(new GridLayout { CellSize = new(RewardItemView.Width, RewardItemView.Height), Spacing = new(15, 12), Columns = Columns, Alignment = Corner.Center });
        var view = new RewardView();
        for (int i = 0; i < Cards; i++)
            view.cards[i] = RewardItemView.Add(root);
        root.Active = false;
        return root.Add(view);
    }

    /// <summary>Begins anew. The panel before stays in sight until somebody has got something.</summary>
    public void Clear()
    {
        pending.Clear();
        foreach (RewardItemView card in cards)
            card.Hide();
        revealed = 0;
        lastCard = World.Clock.Time - SecondsBetweenCards;
    }

    /// <summary>Everybody tells of their own rewards, true or not: a player gets no more cards than there are rewards.</summary>
    public void AddReward(RewardMessage reward, RelayPlayer player)
    {
        if (!RewardItemView.CanShow(reward))
        {
            Log.Info($"{player} got the item {reward.ItemId}, which is unknown here.");
            return;
        }

        if (pending.Count(waiting => waiting.Player == player) + cards.Count(card => card.IsVisible && card.Player == player) < MostOfOnePlayer)
            pending.Enqueue((reward, player));
        Show();
    }

    public override void Update(float seconds)
    {
        while (SecondsSinceLastCard >= SecondsBetweenCards && pending.TryDequeue(out var next))
        {
            if (revealed == Cards && !next.Player.IsLocal)
                continue;
            Reveal(next.Reward, next.Player);
            lastCard = World.Clock.Time;
        }
    }

    void Reveal(RewardMessage reward, RelayPlayer player)
    {
        RewardItemView card = cards[Math.Min(revealed, Cards - 1)];   // the player's own one finds a place in any case
        revealed = Math.Min(revealed + 1, Cards);
        Rectangle.Scale = new(revealed <= FewCards ? ScaleOfFew : 1);
        card.SetReward(reward);
        card.SetPlayer(player);
        card.Reveal();
        if (reward.IsVideoBonus)
            card.Owner.SiblingIndex = 0;
        AudioManager.Instance.PlayReward();
    }
}
