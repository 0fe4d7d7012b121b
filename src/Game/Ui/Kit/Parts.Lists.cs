using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Kit;

public static partial class Parts
{
    /// <summary>
    /// A list of any length. <paramref name="addRow"/> adds one row below the object that it is given; the list copies it.
    /// A <see cref="PagingScrollView{TV, TM}"/> gets its progress indicator and its retry button as well.
    /// </summary>
    /// <param name="emptyIcon">Above the sentence that is shown when there is nothing.</param>
    public static void AddList<TV, TM>(
        this SceneObject parent, string name, Rectangle place, ScrollView<TV, TM> list, Func<SceneObject, TV> addRow, float spacing = Space.Tight, Icon? emptyIcon = null)
        where TV : Component
    {
        ScrollArea area = parent.AddScrollList(name, place, spacing);
        SceneObject content = area.Content!.Owner;
        list.RowTemplate = addRow(content);
        list.EmptyView = area.Owner.AddEmptyView(emptyIcon);
        if (list is PagingScrollView<TV, TM> paging)
        {
            paging.ProgressIndicator = content.AddProgress(Rectangle.Sized(0, 56));
            (paging.ErrorView, paging.RetryButton) = content.AddRetry(Rectangle.Sized(0, 104));
        }

        area.Owner.Add(list);
    }

    /// <summary>The ground of a row that can be clicked.</summary>
    public static SceneObject AddRowGround(this SceneObject parent, string name, float height)
    {
        SceneObject row = parent.AddElement(name, Rectangle.Sized(0, height));
        row.Add(new Image { Sprite = Shapes.Control, Color = Colors.Chosen });
        row.Add(new Button { Colors = ButtonLook.RowStates });
        return row;
    }

    /// <summary>Marks what is chosen among rows, cells or cards: an edge and a touch of the accent colour on its ground.</summary>
    public static void SetSelected(this SceneObject item, bool selected)
    {
        const string name = "Selected";
        SceneObject? edge = item.FindChild(name);
        if (edge == null && selected)
        {
            edge = item.AddImage(name, Rectangle.Fill(), Shapes.ControlOutline, Colors.Accent).Owner;
            edge.Get<Rectangle>()!.IgnoresLayout = true;
        }

        if (edge != null)
            edge.Active = selected;
        if (item.Get<Image>() is { } ground)
            ground.Color = selected ? Colors.Accent.WithAlpha(0.3f) : Colors.Chosen;
    }

    /// <summary>A grid in pages, with its arrows, dots and counter below.</summary>
    /// <param name="cellSize">In canvas units.</param>
    /// <param name="addCell">Adds one cell below the object that it is given; the view copies it.</param>
    /// <param name="emptyIcon">Above the sentence that is shown when there is nothing.</param>
    public static void AddSlides<TV, TM>(
        this SceneObject parent, string name, Rectangle place, SlideView<TV, TM> slides, Vector2 cellSize, Func<SceneObject, TV> addCell, float spacing = Space.Medium, Icon? emptyIcon = null)
        where TV : View
        where TM : class
    {
        const float barHeight = 36, gap = 14;
        SceneObject item = parent.AddElement(name, place);
        SceneObject room = item.AddElement("Room", Rectangle.Fill(new Edges(0, barHeight + gap, 0, 0)));
        SceneObject grid = room.AddElement("Grid", Rectangle.Fill());
        slides.LayoutGroup = grid.Add(new GridLayout { CellSize = cellSize, Spacing = new Vector2(spacing), Alignment = Corner.TopLeft });
        slides.Prefab = addCell(grid);
        slides.EmptyView = room.AddEmptyView(emptyIcon);
        if (slides is PagingSlideView<TV, TM> paging)
        {
            paging.ProgressIndicator = room.AddProgress(Rectangle.Fill());
            (paging.ErrorView, paging.RetryButton) = room.AddRetry(Rectangle.Fill());
        }

        SceneObject bar = item.AddElement("Bar", Rectangle.Along(Side.Bottom, barHeight));
        slides.ItemsCounter = bar.AddText("Count", Rectangle.At(Corner.Left, 0, 0, 200, 20), "", TextStyles.Small);
        SceneObject pages = bar.AddElement("Pages", Rectangle.At(Corner.Right, 0, 0, 0, barHeight));
        pages.Get<Rectangle>()!.FitWidth = true;
        pages.Add(new HorizontalLayout { Spacing = Space.Small });
        slides.PreviousButton = pages.AddButton("Previous", Rectangle.Sized(barHeight, 0), "", ButtonLook.Normal, Icons.Left);
        slides.PaginationLayout = pages.AddDots();
        slides.NextButton = pages.AddButton("Next", Rectangle.Sized(barHeight, 0), "", ButtonLook.Normal, Icons.Right);
        item.Add(slides);
    }

    static PaginationLayout AddDots(this SceneObject parent)
    {
        SceneObject dots = parent.AddElement("Dots", new Rectangle { FitWidth = true });
        dots.Add(new HorizontalLayout());
        SceneObject dot = dots.AddElement("Dot", Rectangle.Sized(PaginationElement.Width, 0));
        dot.Add(new Image { Color = Color.Clear });
        Image mark = dot.AddImage("Mark", Rectangle.Between(new(0, 0.5f), new(1, 0.5f)), RoundedShape.Pill);
        mark.Rectangle.SizeDelta = new(-PaginationElement.Gap, PaginationElement.Width - PaginationElement.Gap);
        dot.Add(new Button { Target = mark, Colors = ButtonLook.ChosenStates });
        dot.Add(new ButtonClickPlay());
        return dots.Add(new PaginationLayout { Prefab = dot.Add(new PaginationElement { Image = mark }) });
    }

    /// <summary>Takes the place of a list in which there is nothing: one sentence, and what it is about.</summary>
    public static TextView AddEmptyView(this SceneObject parent, Icon? icon = null)
    {
        SceneObject item = parent.AddElement("Empty", Rectangle.Fill(Space.Large));
        item.Add(new VerticalLayout { Spacing = Space.Medium, Alignment = Corner.Center });
        if (icon != null)
            item.AddImage("Icon", Rectangle.Sized(0, 64), icon, Colors.Text.WithAlpha(0.5f)).KeepProportions = true;
        Text text = item.AddText("Text", Rectangle.FittedHeight(), "", TextStyles.Body, Colors.TextSoft, Corner.Center);
        text.Wrap = true;
        return item.Add(new TextView { Element = text });
    }

    /// <summary>Says that something is on its way. Most things come before anybody sees it. It is hidden at first.</summary>
    public static SceneObject AddProgress(this SceneObject parent, Rectangle place)
    {
        const float delay = 0.3f;
        SceneObject item = parent.AddElement("Progress", place);
        item.AddSpinner("Spinner", Rectangle.At(Corner.Center, 0, 0, 36, 36)).Add(new LateArrival { Delay = delay });
        item.Active = false;
        return item;
    }

    /// <summary>Says that something could not be loaded, with the way to try again. It is hidden at first.</summary>
    public static (SceneObject View, Button Retry) AddRetry(this SceneObject parent, Rectangle place)
    {
        SceneObject item = parent.AddElement("Error", place);
        SceneObject lines = item.AddElement("Lines", Rectangle.Between(new(0, 0.5f), new(1, 0.5f)));
        lines.Get<Rectangle>()!.FitHeight = true;
        lines.Add(new VerticalLayout { Spacing = Space.Medium, Alignment = Corner.Center });
        Text text = lines.AddText("Text", Rectangle.FittedHeight(), () => LocalizedTerms.Errors.LoadFailed, TextStyles.Body, Colors.TextSoft, Corner.Center);
        text.Wrap = true;
        SceneObject row = lines.AddElement("Row", Rectangle.Sized(0, 36));
        Button retry = row.AddButton("Retry", Rectangle.At(Corner.Center, 0, 0, 168, 36), () => LocalizedTerms.Common.Retry, ButtonLook.Normal, Icons.Refresh);
        item.Active = false;
        return (item, retry);
    }
}
