/*
 * Shows the chosen things in two columns of places, with their count, their rarity and the button
 * that crafts them. Add builds the places and notes where each one rests. Show fills them from the
 * slots and puts them back there; the controller calls it on opening and after each change of the
 * selection. PlayFlight draws them together and leaves them in the middle with the button off,
 * until Show runs again.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Inventory;

/// <summary>The ten places beside the candidates. It has the colour of what lies in them.</summary>
sealed class CraftPanel : View
{
    public const float Width = 312;

    const float Height = 620, Margin = 24;
    /// <summary>
    /// Each place starts 0.05 seconds after the one before. With ten, the last sets off at 0.45 and
    /// arrives at 0.7, within the 0.75 seconds that Fly runs.
    /// </summary>
    const float FlightSeconds = 0.25f, BetweenFlights = 0.05f;

    readonly CaseContentView[] places = new CaseContentView[FoxieTypes.ThingsForCraft];
    /// <summary>
    /// Where places[i] lies when nothing moves, read back from its rectangle after it was made.
    /// Show and Fly both start from here.
    /// </summary>
    readonly Vector2[] rests = new Vector2[FoxieTypes.ThingsForCraft];
    Image ground = null!;
    Text count = null!;
    Text rarity = null!;

    public ButtonEx Craft { get; private set; } = null!;

    public static CraftPanel Add(SceneObject screen)
    {
        const float placeWidth = 128, placeHeight = 66, gap = 8, top = 116;
        SceneObject item = screen.AddElement("Panel", Rectangle.At(Corner.TopRight, Space.Screen, Space.MenuTop, Width, Height));
        item.Add(new Mask { Radius = Shapes.PanelRadius });
        var panel = new CraftPanel { ground = item.Add(new Image { Sprite = Shapes.Panel }) };
        item.AddFacets(Width, Height);
        SceneObject line = item.AddElement("Count", Rectangle.At(Corner.TopLeft, Margin, 20, 0, 84));
        // The width follows the texts, so the total stays right beside the count whether that has
        // one digit or two.
        line.Get<Rectangle>()!.FitWidth = true;
        line.Add(new HorizontalLayout { Spacing = 10, Alignment = Corner.BottomLeft, Stretch = false });
        panel.count = line.AddText("Chosen", Rectangle.Fitted(), "", TextStyles.Huge with { Size = 72, EvenDigits = true });
        Text all = line.AddText("All", Rectangle.Fitted(), $"/ {FoxieTypes.ThingsForCraft}", TextStyles.Name, Colors.Text.WithAlpha(0.7f));
        all.Style = all.Style with { LineHeight = 1.62f };
        panel.rarity = item.AddText("Rarity", Rectangle.At(Corner.TopRight, Margin, 74, 150, 18), "", TextStyles.Label with { Size = 13 }, null, Corner.Right);
        for (int i = 0; i < panel.places.Length; i++)
        {
            // Filled from left to right, then downwards: place 5 is in the second column and third
            // row, at x = 24 + 136 = 160 and y = 116 + 148 = 264. Two columns, the gap and both
            // margins add up to the panel's width of 312.
            float x = Margin + (i % 2 * (placeWidth + gap)), y = top + (i / 2 * (placeHeight + gap));
            // The empty place stays there underneath, and comes to light when the view on the same
            // spot is hidden.
            SceneObject empty = item.AddImage("Place", Rectangle.At(Corner.TopLeft, x, y, placeWidth, placeHeight), Shapes.Control, Colors.Shade.WithAlpha(0.36f)).Owner;
            empty.AddImage("Edge", Rectangle.Fill(), Shapes.ControlOutline, Colors.Text.WithAlpha(0.16f));
            panel.places[i] = CaseContentView.Add(item, Rectangle.At(Corner.TopLeft, x, y, placeWidth, placeHeight));
            panel.rests[i] = panel.places[i].Rectangle.Position;
        }

        const float hintHeight = 40;
        // The button below takes up 24 to 80 from the bottom, so the hint starts 8 above it, at
        // 88.
        item.AddText("Hint", Rectangle.Along(Side.Bottom, hintHeight, Margin + 64, Margin),
            static () => LocalizedTerms.Inventory.CraftHint, TextStyles.Small, Colors.TextCalm, Corner.Center).Wrap = true;
        panel.Craft = item.AddButton("Craft", Rectangle.Along(Side.Bottom, 56, Margin, Margin), static () => LocalizedTerms.Inventory.Craft, ButtonLook.Primary);
        panel.Craft.Text!.Style = TextStyles.Button with { Size = 19 };
        return item.Add(panel);
    }

    public void Show(CraftSlot[] slots)
    {
        InventoryItemDefinition[] chosen = [.. slots.Where(static slot => slot.IsSelected).Select(static slot => slot.Item.Definition!)];
        // There must be at least one slot. Any would do for colour and rarity, as the controller
        // puts only things of one rarity together.
        InventoryItemDefinition first = slots[0].Item.Definition!;
        ground.Color = first.GetColor().Wide(0.36f);
        rarity.Value = first.GetRarity().GetName().ToUpperInvariant();
        count.Write(chosen.Length);
        for (int i = 0; i < places.Length; i++)
        {
            // Undoes the last flight, which leaves all places in the middle.
            places[i].Rectangle.Position = rests[i];
            places[i].SetVisible(i < chosen.Length);
            if (i < chosen.Length)
                places[i].SetDefinition(chosen[i]);
        }

        Craft.Interactable = chosen.Length == FoxieTypes.ThingsForCraft;
    }

    /// <summary>The ten come together in the middle, one after another.</summary>
    public async Task PlayFlight()
    {
        Craft.Interactable = false;
        await CoroutineAwaiter.AwaitRoutine(Fly());
    }

    IEnumerator<Wait> Fly()
    {
        // The first and the last place are opposite corners of the grid, so halfway between them
        // is its centre.
        Vector2 middle = (rests[0] + rests[^1]) / 2;
        int heard = 0;
        for (float passed = 0; passed < FlightSeconds + (places.Length * BetweenFlights); passed += World.Clock.FrameTime)
        {
            // The part given to Motion.Move is negative before a place's turn and above 1 after
            // its arrival. For place 4 it goes from 0 at 0.2 seconds to 1 at 0.45.
            for (int i = 0; i < places.Length; i++)
                places[i].Rectangle.Position = Vector2.Lerp(rests[i], middle, Motion.Move((passed - (i * BetweenFlights)) / FlightSeconds));
            // One sound for each place as it sets off, and at most one in a frame: after a slow
            // frame the missed ones follow in the next frames.
            if (heard < places.Length && passed >= heard * BetweenFlights)
            {
                heard++;
                ThingSounds.PlayFlight();
            }

            yield return Wait.Frame;
            // The screen may be gone after the wait, and its rectangles must not be touched then.
            if (!this.Exists())
                yield break;
        }
    }
}
