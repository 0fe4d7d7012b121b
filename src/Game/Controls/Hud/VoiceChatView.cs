/*
 * Four rows are built once and then reused: a refresh only rewrites names and switches rows on or
 * off. Each refresh takes everybody who speaks at that moment and replaces what the one before
 * showed. Rows fill from the top in the order of the collection.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;

namespace Quorvane.Zandrove.Controls;

/// <summary>Who speaks right now, below the radar.</summary>
public sealed class VoiceChatView : View
{
    const int MaxItemsCount = 4;
    const float RowHeight = 26;

    readonly Text[] names = new Text[MaxItemsCount];

    public static VoiceChatView Add(SceneObject parent)
    {
        const float top = Space.Screen + RadarMap.Diameter + Space.Medium;
        SceneObject column = parent.AddElement("Speaking", Rectangle.At(Corner.TopLeft, Space.Screen, top, 0, 0));
        column.Add(new VerticalLayout { Spacing = Space.Tight, Stretch = false });
        var view = new VoiceChatView();
        for (int i = 0; i < MaxItemsCount; i++)
        {
            SceneObject row = column.AddElement("Player", new Rectangle { FitWidth = true, Height = RowHeight });
            row.Add(new Image { Sprite = Shapes.Small, Color = Colors.HudPanel, TakesPointer = false });
            row.Add(new HorizontalLayout { Padding = new Edges(Space.Small, 0), Spacing = 6, Alignment = Corner.Left, Stretch = false });
            row.AddImage("Icon", Rectangle.Sized(14, 14), Icons.Microphone, Colors.Text);
            view.names[i] = row.AddText("Name", Rectangle.Fitted(), "", TextStyles.Small with { Weight = FontWeight.SemiBold });
            row.Active = false;
        }

        return column.Add(view);
    }

    public void Refresh(IReadOnlyCollection<RelayPlayer> speaking)
    {
        int shown = 0;
        foreach (RelayPlayer player in speaking)
        {
            // A fifth speaker gets no row until an earlier one drops out of the collection.
            if (shown == MaxItemsCount)
                break;
            Text name = names[shown++];
            name.Value = player.ShortName();
            // Whoever isn't on the Ct side, even without a side, gets the Tr colour.
            name.Color = player.GetTeam() == Team.Ct ? Colors.Ct.Light : Colors.Tr.Light;
            // The text's parent is the row, so panel and microphone appear with the name.
            name.Owner.Parent!.Active = true;
        }

        // Goes on where the names ended: with two speakers, rows 2 and 3 are hidden; with none,
        // all four.
        for (; shown < MaxItemsCount; shown++)
            names[shown].Owner.Parent!.Active = false;
    }
}
