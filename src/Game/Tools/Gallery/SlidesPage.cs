/*
 * Shows the same kind of cell in two grids that get their players in different ways. PersonSlides
 * receives a finished list of 40, while LoadedPersonSlides asks a SamplePeople of 50 for its
 * pages. Both create their cells with PersonCell.Add, fill them through BindItem and answer a
 * click with an alert.
 */
using Quorvane.Engine;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Tools;

/// <summary>Grids in pages: one of a list, one whose pages are loaded when somebody gets there.</summary>
static class SlidesPage
{
    public static void Fill(SceneObject page)
    {
        // The loader is set on the type, not on one image, and before the first cell exists, so
        // the avatars of both grids come from the samples.
        AvatarImage.Loader = SamplePeople.LoadAvatar;
        page.Add(new HorizontalLayout { Spacing = Space.Medium });

        var all = new PersonSlides();
        page.AddColumn("All", "From a list").AddSlides("Slides", Rectangle.Sized(0, 0, grow: 1), all, new(136, 156), PersonCell.Add);
        // The grid is attached to its slides first, then initialized, and only then given items.
        all.Initialize();
        all.SetItems(SamplePeople.Make(0, 40));

        var loaded = new LoadedPersonSlides();
        page.AddColumn("Loaded", "Loaded by page").AddSlides("Slides", Rectangle.Sized(0, 0, grow: 1), loaded, new(136, 156), PersonCell.Add);
        loaded.SetPageSource(new SamplePeople(50));
        // Setting the source comes first, as the reload needs something to ask.
        loaded.Reload();
    }

    sealed class PersonSlides : SlideView<PersonCell, VornPlayer>
    {
        protected override void BindItem(PersonCell view, VornPlayer item) => view.Show(item);

        protected override void OnItemClicked(PersonCell view, VornPlayer item, PointerData pointer) =>
            Dialogs.ShowAlert(item.Name, $"You clicked player {item.Uid}.");
    }

    /// <summary>
    /// Repeats the two overrides of PersonSlides because the base class differs; a change to what a
    /// cell shows or a click does belongs in both.
    /// </summary>
    sealed class LoadedPersonSlides : PagingSlideView<PersonCell, VornPlayer>
    {
        protected override void BindItem(PersonCell view, VornPlayer item) => view.Show(item);

        protected override void OnItemClicked(PersonCell view, VornPlayer item, PointerData pointer) =>
            Dialogs.ShowAlert(item.Name, $"You clicked player {item.Uid}.");
    }

    sealed class PersonCell : View
    {
        public AvatarImage? Avatar { get; set; }

        public Text? PersonName { get; set; }

        public static PersonCell Add(SceneObject parent)
        {
            SceneObject cell = parent.AddRowGround("Cell", 0);
            AvatarImage avatar = cell.AddAvatar("Picture", Rectangle.At(Corner.Top, 0, 14, 96, 96));
            Text name = cell.AddText("Name", Rectangle.Along(Side.Bottom, 20, 10, Space.Small), "", TextStyles.Small, null, Corner.Center);
            name.Overflow = TextOverflow.Dots;
            return cell.Add(new PersonCell { Avatar = avatar, PersonName = name });
        }

        /// <summary>
        /// Sets name and picture together, so a cell bound to another player shows nothing of the
        /// last one. The parts must be there, which Add sees to.
        /// </summary>
        public void Show(VornPlayer player)
        {
            PersonName!.Value = player.Name;
            Avatar!.ShowAvatar(player);
        }
    }
}
