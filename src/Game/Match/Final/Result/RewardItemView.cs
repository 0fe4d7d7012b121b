/*
 * Shows one reward as a card with picture, name or amount, reason and the player who got it.
 * SetPlayer and SetReward fill the card, and Reveal makes it appear with its motion. An amount is
 * not written at once: SetAmount stores it and Update counts up to it, while an item's name stands
 * from the start. CanShow is to be asked before SetReward, which has no picture for an unknown
 * item.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Match;

/// <summary>A card with what a player got, and for what.</summary>
public sealed class RewardItemView : View
{
    public const float Width = 164;
    public const float Height = 304;

    const float PictureHeight = 176;

    /// <summary>An amount counts up for so long.</summary>
    const float SecondsToCount = 0.8f;

    /// <summary>Up to so many coins are a small heap, and a middle one.</summary>
    const int SmallHeap = 10;
    const int MiddleHeap = 50;

    Image ground = null!;
    Image glow = null!;
    Image line = null!;
    Image picture = null!;
    Text title = null!;
    Text reason = null!;
    FramedFace face = null!;
    Text nickName = null!;
    Image ownGround = null!;
    Image ownEdge = null!;
    string amountFormat = "";
    int amount;
    /// <summary>
    /// The number in the title now. Update works only while it differs from the amount, so equal
    /// values mean that there is nothing to count.
    /// </summary>
    int shownAmount;
    float counted;

    public RelayPlayer? Player { get; private set; }

    public static RewardItemView Add(SceneObject parent)
    {
        SceneObject root = parent.AddElement("Reward", Rectangle.Sized(Width, Height));
        root.Add(new Mask { Radius = Shapes.PanelRadius });
        Image ground = root.AddImage("Ground", Rectangle.Fill());
        Image ownGround = root.AddImage("Own", Rectangle.Fill(), null, Colors.Own);
        SceneObject top = root.AddElement("Top", Rectangle.Along(Side.Top, PictureHeight));
        top.Add(new Mask());
        Image glow = top.AddImage("Glow", Rectangle.At(Corner.Center, 0, -21, 262, 296), Assets.Load<PictureSprite>("pictures/interface/glow.png"));
        Image picture = top.AddImage("Picture", Rectangle.Fill(new Edges(4, 26, 4, 22)));
        picture.KeepProportions = true;
        Text title = root.AddText("Title", Rectangle.Along(Side.Top, 20, PictureHeight + 12, margin: Space.Medium), "", TextStyles.Strong);
        title.Overflow = TextOverflow.Dots;
        // The name stands level with the face: 304 - 260 at the top and 12 at the bottom leave 32
        // units, the height of the face, which ends at 44 from the left.
        Text nickName = root.AddText("Player", Rectangle.Fill(new Edges(53, 12, 8, Height - 44)), "", TextStyles.Strong);
        nickName.Overflow = TextOverflow.Dots;
        var view = new RewardItemView
        {
            ground = ground,
            glow = glow,
            picture = picture,
            line = root.AddImage("Line", Rectangle.Along(Side.Top, 3, PictureHeight), null),
            title = title,
            reason = root.AddText("Reason", Rectangle.Along(Side.Top, 18, PictureHeight + 32, margin: Space.Medium), "", TextStyles.Small, Colors.TextSoft),
            face = new FramedFace(root, Rectangle.At(Corner.BottomLeft, 12, 12, 32, 32), 4, 1.5f),
            nickName = nickName,
            ownGround = ownGround,
            ownEdge = root.AddImage("Edge", Rectangle.Fill(), new RoundedShape(Shapes.PanelRadius, outline: 2), Colors.Accent),
        };
        root.Active = false;
        return root.Add(view);
    }

    public void SetPlayer(RelayPlayer player)
    {
        Player = player;
        face.Show(player, player.EdgeColor());
        nickName.Value = player.ShortName();
        nickName.Color = player.EdgeColor();
        ground.Color = player.IsLocal ? Colors.Dock : Colors.Card;   // the yellow of the own one would be grey on a card's blue
        ownGround.Enabled = ownEdge.Enabled = player.IsLocal;
    }

    /// <summary>False for an item that nobody knows.</summary>
    public static bool CanShow(RewardMessage reward) => reward.Coins > 0 || reward.Gold > 0 || ItemLook.Find(reward.ItemId) != null;

    /// <summary>Needs a reward that can be shown.</summary>
    public void SetReward(RewardMessage reward)
    {
        // A card shows one thing, and coins come before an item, and an item before gold. Without
        // coins or a known item this falls through to gold, even when that is 0, hence the need
        // for CanShow.
        if (reward.Coins > 0)
            SetAmount(reward.Coins, LocalizedTerms.Reward.Coins);
        else if (ItemLook.Find(reward.ItemId) is { } item)
            Set(item.Picture, item.Name, item.Rarity.GetColor());
        else
            SetAmount(reward.Gold, LocalizedTerms.Reward.Gold);
        reason.Value = reward.Kind switch
        {
            RewardKind.LevelUp => LocalizedTerms.Reward.LevelUp,
            RewardKind.GoodGame => LocalizedTerms.Reward.GoodGame,
            RewardKind.DropInGame => LocalizedTerms.Reward.DropInGame,
            _ => "",
        };
    }

    public override void Update(float seconds)
    {
        // Also leaves an item's card alone, where both numbers are 0; otherwise the count would
        // write over the name.
        if (shownAmount == amount)
            return;
        counted += seconds;
        // The fraction is cut off, so the full amount appears only when the curve has reached its
        // end.
        ShowAmount((int)(amount * Motion.Arrive(counted / SecondsToCount)));
    }

    /// <summary>The card comes with a little jump, and its glow after it.</summary>
    public void Reveal()
    {
        const float glowAfter = 0.2f;
        Show();
        Owner.GetOrAdd<Pulse>().Scale(0.9f, 1, Motion.Announce, Motion.Pop);
        // The fade starts 0.2 seconds later than the jump, so the light seems to follow the card.
        glow.Owner.GetOrAdd<Pulse>().Fade(0, 1, Motion.Announce, Motion.Arrive, glowAfter);
    }

    void SetAmount(int amount, string format)
    {
        // The limits belong to the smaller heap: 10 gives picture 1, 11 and 50 give picture 2, and
        // 51 gives picture 3. Gold uses the same pictures.
        int heap = amount <= SmallHeap ? 1 : amount <= MiddleHeap ? 2 : 3;
        // Has to come before the amount is stored, because Set puts it back to 0.
        Set(Assets.Load<PictureSprite>($"pictures/interface/coins_{heap}.png"), "", Colors.Accent);
        (this.amount, amountFormat, counted) = (amount, format, 0);
        ShowAmount(0);
    }

    void ShowAmount(int number)
    {
        shownAmount = number;
        title.Value = amountFormat.With(number);
    }

    void Set(Sprite shown, string name, Color color)
    {
        // Ends a count that a reward shown earlier on this card may have left running, so that
        // Update does not replace the new title.
        amount = shownAmount = 0;
        picture.Sprite = shown;
        title.Value = name;
        line.Color = color;
        glow.Color = color.WithAlpha(0.55f);
    }
}
