/*
 * Shows one lobby invitation with the inviter's name, face and a soldier, and carries out the
 * player's answer. Add builds the hidden dialog once, and LobbyInvitations reuses it through
 * ShowInvite for one invitation after another. Both buttons and the confirm handler lead to
 * Answer, which runs the chosen action and then hides the dialog. Invite is set from ShowInvite
 * until Hide, and LobbyInvitations reads it to close the dialog when that invitation is no longer
 * waiting. The soldier's picture is made in Update and belongs to the dialog, which destroys it
 * itself.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Friends;

/// <summary>Somebody invites the player into their lobby. Closed without an answer, the invitation waits in their conversation.</summary>
public sealed class LobbyInviteDialog : BaseDialog, IConfirmHandler
{
    const float Width = 640;
    const float Height = 340;

    /// <summary>It goes on beyond the dialog: only the upper half of the soldier is seen.</summary>
    const float PictureWidth = 460, PictureHeight = 540;

    static readonly MenuSoldier Inviter = new("ct_sapper", "upright", WeaponId.P90);

    RawImage soldier = null!;
    AvatarImage face = null!;
    Text nameText = null!;

    /// <summary>What the player is asked about now.</summary>
    public LobbyInvite? Invite { get; private set; }

    /// <summary>Hidden, on a canvas.</summary>
    public static LobbyInviteDialog Add(SceneObject parent)
    {
        const float left = 310, edge = 28, faceSize = 72, buttonHeight = 64;
        DialogFrame frame = parent.AddDialogFrame("LobbyInvite", Width, Height);
        var dialog = new LobbyInviteDialog { CloseButton = frame.Close };
        SceneObject ground = frame.Panel.AddImage("Ground", Rectangle.Fill(), Shapes.Panel, Colors.Ct.Wide).Owner;
        // Puts the ground behind what the frame has already placed in the panel, such as its close
        // button.
        ground.SiblingIndex = 0;
        ground.AddFacets(Width, Height);
        // Disabled until Update has a texture for it. It takes no pointer, so the large picture
        // can't catch clicks.
        dialog.soldier = ground.AddElement("Soldier", Rectangle.At(Corner.TopLeft, -80, 12, PictureWidth, PictureHeight)).Add(new RawImage { TakesPointer = false, Enabled = false });

        // Person and buttons share one column right of the soldier: 640 - 310 - 28 = 302 wide.
        SceneObject person = frame.Panel.AddElement("Person", Rectangle.At(Corner.TopLeft, left, 44, Width - left - edge, faceSize));
        person.Add(new HorizontalLayout { Spacing = Space.Large, Alignment = Corner.Left, Stretch = false });
        dialog.face = person.AddAvatar("Face", Rectangle.Sized(faceSize, faceSize));
        SceneObject texts = person.AddElement("Texts", Rectangle.Sized(0, 62, grow: 1));
        texts.Add(new VerticalLayout());
        dialog.nameText = texts.AddText("Name", Rectangle.Sized(0, 40), "", TextStyles.Name);
        dialog.nameText.Overflow = TextOverflow.Dots;
        texts.AddText("Text", Rectangle.Sized(0, 22), static () => LocalizedTerms.Notifications.LobbyInvite,
            TextStyles.Body with { Size = 16, Weight = FontWeight.Medium }).Overflow = TextOverflow.Dots;

        SceneObject buttons = frame.Panel.AddElement("Buttons", Rectangle.At(Corner.BottomLeft, left, edge, Width - left - edge, buttonHeight));
        buttons.Add(new HorizontalLayout { Spacing = 10 });
        buttons.AddButton("Reject", Rectangle.Sized(110, 0), static () => LocalizedTerms.Lobby.NotNow).Clicked += () => dialog.Answer(LobbyActions.RejectInvite).Forget();
        ButtonEx accept = buttons.AddButton("Accept", Rectangle.Sized(0, 0, grow: 1), static () => LocalizedTerms.FriendActions.Join, ButtonLook.Primary);
        accept.Text!.Style = TextStyles.Button with { Size = 22, Weight = FontWeight.Bold };
        accept.Clicked += () => dialog.Answer(LobbyActions.AcceptInvite).Forget();
        return frame.Root.Add(dialog);
    }

    /// <summary>
    /// May be called while another invitation is still shown: the new one simply takes its place,
    /// and the old picture is dropped.
    /// </summary>
    public void ShowInvite(LobbyInvite invite)
    {
        ArgumentNullException.ThrowIfNull(invite);
        Invite = invite;
        nameText.Value = invite.Player.Name;
        face.ShowAvatar(invite.Player);
        ForgetPicture();
        Show();
    }

    /// <summary>
    /// Confirming does the same as the accept button, and like it needs an Invite that is set.
    /// </summary>
    void IConfirmHandler.OnConfirm() => Answer(LobbyActions.AcceptInvite).Forget();

    /// <summary>Nobody stands there until the menu's world has loaded.</summary>
    public override void Update(float seconds)
    {
        const int finer = 2;
        // Tries again each frame until the world hands over a picture, then keeps it. At twice the
        // size on screen it is 920 by 1080.
        if (soldier.Texture == null)
            soldier.Texture = MenuWorld.Instance?.TakePortrait(Inviter, (int)PictureWidth * finer, (int)PictureHeight * finer);
        soldier.Enabled = soldier.Texture != null;
    }

    public override void Hide()
    {
        base.Hide();
        // From here on LobbyInvitations sees that no invitation is shown.
        Invite = null;
        ForgetPicture();
    }

    void ForgetPicture()
    {
        // The texture is released by hand, and the field is cleared so that Update takes a new one
        // for the next showing.
        World.Destroy(soldier.Texture);
        soldier.Texture = null;
    }

    /// <summary>Whoever answers may be asked something, and stays in front of the invitation until it is settled.</summary>
    async Task Answer(Func<string, Task> answer)
    {
        // Held in a local because Invite can change during the wait. If B replaces A while A is
        // being answered, Invite is B at the end and the dialog stays open for it.
        LobbyInvite answered = Invite!;
        // The dialog closes after a failed answer too, and the exception still reaches the caller.
        try
        {
            await answer(answered.LobbyId);
        }
        finally
        {
            // The next one may have come meanwhile.
            if (this.Exists() && Invite == answered)
                Hide();
        }
    }
}
