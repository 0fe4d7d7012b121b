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
    public static void AddList<TV, TM>(
        this SceneObject parent, string name, Rectangle place, ScrollView<TV, TM> list, Func<SceneObject, TV> addRow, float spacing = Space.Tight)
        where TV : Component
    {
        ScrollArea area = parent.AddScrollList(name, place, spacing);
        SceneObject content = area.Content!.Owner;
        list.RowTemplate = addRow(content);
        list.EmptyView = area.Owner.AddEmptyView();
        if (list is PagingScrollView<TV, TM> paging)
        {
            paging.ProgressIndicator = content.AddProgress(Rectangle.Sized(0, 56));
            (paging.ErrorView, paging.RetryButton) = content.AddRetry(Rectangle.Sized(0, 56));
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
    public static void AddSlides<TV, TM>(
        this SceneObject parent, string name, Rectangle place, SlideView<TV, TM> slides, Vector2 cellSize, Func<SceneObject, TV> addCell)
        where TV : View
        where TM : class
    {
        const float barHeight = Space.Control;
        SceneObject item = parent.AddElement(name, place);
        SceneObject room = item.AddElement("Room", Rectangle.Fill(new Edges(0, barHeight + Space.Small, 0, 0)));
        SceneObject grid = room.AddElement("Grid", Rectangle.Fill());
        slides.LayoutGroup = grid.Add(new GridLayout { CellSize = cellSize, Spacing = new Vector2(Space.Small), Alignment = Corner.Top });
        slides.Prefab = addCell(grid);
        slides.EmptyView = room.AddEmptyView();
        if (slides is PagingSlideView<TV, TM> paging)
        {
            paging.ProgressIndicator = room.AddProgress(Rectangle.Fill());
            (paging.ErrorView, paging.RetryButton) = room.AddRetry(Rectangle.Fill());
        }

        SceneObject bar = item.AddElement("Bar", Rectangle.Along(Side.Bottom, barHeight));
        slides.ItemsCounter = bar.AddText("Count", Rectangle.At(Corner.Left, Space.Small, 0, 200, 20), "", TextStyles.Small, Colors.TextSoft);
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
        SceneObject dot = dots.AddElement("Dot", Rectangle.Sized(16, 0));
        dot.Add(new Image { Color = Color.Clear });
        Image mark = dot.AddImage("Mark", Rectangle.At(Corner.Center, 0, 0, 8, 8), RoundedShape.Pill);
        dot.Add(new Button { Target = mark });
        dot.Add(new ButtonClickPlay());
        PaginationElement element = dot.Add(new PaginationElement { Image = mark, DefaultSprite = RoundedShape.Pill, SelectedSprite = RoundedShape.Pill });
        return dots.Add(new PaginationLayout { Prefab = element });
    }

    static TextView AddEmptyView(this SceneObject parent)
    {
        Text text = parent.AddText("Empty", Rectangle.Fill(Space.Large), "", TextStyles.Body, Colors.TextFaint, Corner.Center);
        text.Wrap = true;
        return text.Owner.Add(new TextView { Element = text });
    }

    static SceneObject AddProgress(this SceneObject parent, Rectangle place)
    {
        SceneObject item = parent.AddElement("Progress", place);
        item.AddSpinner("Spinner", Rectangle.At(Corner.Center, 0, 0, 28, 28));
        item.Active = false;
        return item;
    }

    static (SceneObject View, Button Retry) AddRetry(this SceneObject parent, Rectangle place)
    {
        SceneObject item = parent.AddElement("Error", place);
        SceneObject line = item.AddElement("Line", Rectangle.Between(new(0, 0.5f), new(1, 0.5f)));
        line.Get<Rectangle>()!.SizeDelta = new(0, Space.Control);
        line.Add(new HorizontalLayout { Spacing = Space.Medium, Alignment = Corner.Center });
        line.AddText("Text", new Rectangle { FitWidth = true }, () => LocalizedTerms.Errors.LoadFailed, TextStyles.Body, Colors.TextSoft).Overflow = TextOverflow.Dots;
        Button retry = line.AddButton("Retry", Rectangle.Sized(140, 0), () => LocalizedTerms.Common.Retry, ButtonLook.Normal, Icons.Refresh);
        item.Active = false;
        return (item, retry);
    }
}
