/*
 * Builds one place of the lobby in Add, and afterwards just recolours it and switches its parts on
 * and off. LobbyMembersView fills a place through ShowMember or empties it through Clear. Arrange
 * then combines what they stored with the current width to decide what fits. It runs at the end of
 * ShowMember and again from LateUpdate, so a place adapts when its row shares out the width anew.
 * A click hands Member to the action menu that was passed to Add.
 */
using Quorvane.Engine;
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Friends;

/// <summary>A place in the lobby: somebody who is here, somebody who was invited, or nobody yet. It stands under the player's soldier.</summary>
public sealed class LobbyMemberView : View
{
    public const float Height = 52;

    /// <summary>Below it, only the name stays; below that, only the face.</summary>
    const float WideEnough = 130;
    const float WideEnoughForName = 90;

    static readonly Color Absent = new(140, 140, 140);

    FriendActionPopupMenu menu = null!;
    Image ground = null!;
    Image edge = null!;
    SceneObject line = null!;
    Rectangle frame = null!;
    AvatarImage face = null!;
    SceneObject texts = null!;
    Text nameText = null!;
    Text invitedText = null!;
    Text freeText = null!;
    Image star = null!;
    Image badgeImage = null!;
    /// <summary>
    /// Kept from ShowMember because Arrange needs it again whenever the width changes; the same
    /// goes for badge.
    /// </summary>
    bool isLeader;
    int badge;

    /// <summary>Null for a free place.</summary>
    public Friend? Member { get; private set; }

    public static LobbyMemberView Add(SceneObject parent, FriendActionPopupMenu menu)
    {
        SceneObject item = parent.AddElement("Place", Rectangle.Sized(0, Height, grow: 1));
        var view = new LobbyMemberView { menu = menu, ground = item.Add(new Image { Sprite = Shapes.Panel }) };
        view.edge = item.AddImage("Edge", Rectangle.Fill(), new RoundedShape(Shapes.PanelRadius, outline: 2));
        view.freeText = item.AddText("Free", Rectangle.Fill(), static () => LocalizedTerms.Lobby.Free, TextStyles.Strong, Colors.Text.WithAlpha(0.62f), Corner.Center);
        view.line = item.AddElement("Line", Rectangle.Fill(new Edges(Space.Small, 0)));
        view.line.Add(new HorizontalLayout { Spacing = 9, Alignment = Corner.Left, Stretch = false });
        view.face = view.line.AddAvatar("Face", Rectangle.Sized(36, 36));
        // The avatar's image sits inside a parent element, and it is that parent's rectangle that
        // Arrange resizes.
        view.frame = view.face.Owner.Parent!.Require<Rectangle>();
        view.texts = view.line.AddElement("Texts", Rectangle.Sized(0, 34, grow: 1));
        view.texts.Add(new VerticalLayout { Alignment = Corner.Left });
        view.nameText = view.texts.AddText("Name", Rectangle.Sized(0, 19), "", TextStyles.Strong);
        view.nameText.Overflow = TextOverflow.Dots;
        view.invitedText = view.texts.AddText("Invited", Rectangle.Sized(0, 15), static () => LocalizedTerms.Lobby.Invited, TextStyles.Small with { Size = 12 }, Colors.TextSoft);
        view.invitedText.Overflow = TextOverflow.Dots;
        view.star = view.line.AddImage("Leader", Rectangle.Sized(16, 16), Icons.Star, Colors.Accent);
        view.badgeImage = view.line.AddImage("Medal", Rectangle.Sized(26, 26));
        view.badgeImage.KeepProportions = true;
        item.Add(new ClickArea { Clicked = view.OnClicked });
        return item.Add(view);
    }

    /// <param name="hasJoined">False for somebody who was only invited.</param>
    /// <param name="badge">The definition of the medal that they wear; 0 for none.</param>
    public void ShowMember(Friend member, bool isOwn, bool isLeader, bool hasJoined, int badge)
    {
        ArgumentNullException.ThrowIfNull(member);
        (Member, this.isLeader, this.badge) = (member, isLeader, badge);
        line.Active = true;
        ground.Color = isOwn ? Color.Hex(0x3A3823) : Colors.Dock;
        (edge.Enabled, edge.Color) = (isOwn, Colors.Accent);
        face.ShowAvatar(member);
        face.Color = hasJoined ? Color.White : Absent;
        (nameText.Value, nameText.Color) = (member.Name, hasJoined ? Colors.Text : Colors.TextSoft);
        invitedText.Owner.Active = !hasJoined;
        // Null for badge 0, and also for a number that the file doesn't list, since
        // GetValueOrDefault then finds nothing. Arrange hides the medal on a null sprite.
        badgeImage.Sprite = badge == 0 ? null : BadgeFile.Load().ById.GetValueOrDefault(badge)?.Sprite;
        Arrange();
    }

    /// <summary>
    /// isLeader and badge keep the last member's values. They don't show, because star and medal
    /// are children of line, which is switched off here. The word for a free place follows at the
    /// next Arrange, which looks at Member.
    /// </summary>
    public void Clear()
    {
        Member = null;
        line.Active = false;
        ground.Color = Colors.Night.WithAlpha(0.42f);
        (edge.Enabled, edge.Color) = (true, Colors.Text.WithAlpha(0.2f));
    }

    public override void LateUpdate(float seconds) => Arrange();

    /// <summary>Ten places leave room for the faces alone.</summary>
    void Arrange()
    {
        float width = Rectangle.Width;
        // The face shrinks only while it has to share a tight place with the name: at 140 it is
        // 36, at 100 it is 28, and at 80, where the name is gone, it is 36 again.
        float size = width is >= WideEnough or < WideEnoughForName ? 36 : 28;
        // This runs on each LateUpdate, so the size is written only when it differs.
        if (frame.Width != size)
            frame.SizeDelta = new(size, size);
        texts.Active = width >= WideEnoughForName;
        // texts.Active stands for the width test of the line above, so the order matters. A free
        // place too narrow for a name shows no word either.
        freeText.Owner.Active = Member == null && texts.Active;
        line.Require<HorizontalLayout>().Spacing = width >= WideEnough ? 9 : 6;
        line.Require<HorizontalLayout>().Alignment = texts.Active ? Corner.Left : Corner.Center;
        star.Owner.Active = isLeader && width >= WideEnough;
        badgeImage.Owner.Active = badge != 0 && badgeImage.Sprite != null && width >= WideEnough;
    }

    void OnClicked(PointerData pointer)
    {
        // A free place has nobody to act on, so it gives neither sound nor menu.
        if (Member == null)
            return;
        AudioManager.Instance.PlayClick();
        menu.Show(Member, pointer.Position);
    }
}
