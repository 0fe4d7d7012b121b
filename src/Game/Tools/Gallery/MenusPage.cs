/*
 * Builds a gallery page with one popup menu and a ground over the whole area that opens it. Fill
 * places both under the page's parent instead of the page, so the ground also reaches the corners.
 * A click on the ground goes to OpensMenu, which shows the menu at the pointer. The choice comes
 * back through ItemSelected, which writes the item's text into the label on the ground.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Tools;

/// <summary>A menu that opens wherever one clicks, also in the corners.</summary>
static class MenusPage
{
    public static void Fill(SceneObject page)
    {
        SceneObject root = page.Parent!;
        FriendMenu menu = root.AddPopupMenu("Friend menu", new FriendMenu(), width: 220);
        SceneObject ground = root.AddElement("Ground", Rectangle.Fill());
        ground.SiblingIndex = 3;   // above the picture of the world, below the buttons of the gallery
        ground.Add(new Image { Color = Colors.Panel });
        ground.Add(new OpensMenu { Menu = menu });
        Text text = ground.AddText("Text", Rectangle.Fill(), "Click anywhere", TextStyles.Title, Colors.TextFaint, Corner.Center);
        menu.ItemSelected = item => text.Value = item.Text;
    }

    sealed class FriendMenu : PopupMenu
    {
        /// <summary>
        /// The captions are functions, so a term is looked up when the caption is asked for and not
        /// when the item is made.
        /// </summary>
        readonly PopupMenuItem invite = new(static () => LocalizedTerms.FriendActions.Invite);
        readonly PopupMenuItem message = new(static () => LocalizedTerms.FriendActions.SendMessage);
        readonly PopupMenuItem remove = new(static () => LocalizedTerms.FriendActions.Remove);
        readonly PopupMenuItem block = new(static () => LocalizedTerms.FriendActions.Block);

        public override void OnCreated()
        {
            base.OnCreated();
            foreach (PopupMenuItem item in (PopupMenuItem[])[invite, message, remove, block])
                AddItem(item);
        }
    }

    sealed class OpensMenu : Component, IPointerClick
    {
        public PopupMenu? Menu { get; set; }

        /// <summary>
        /// Menu must be set before the first click; Fill does so as it makes the component.
        /// </summary>
        void IPointerClick.OnPointerClick(PointerData pointer) => Menu!.Show(pointer.Position, rightFirst: true);
    }
}
