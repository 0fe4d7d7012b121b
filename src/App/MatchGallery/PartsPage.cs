/*
 * Fills one page with fixed samples of the HUD's parts, using the real views. Show lays a plain
 * ground and a page of fixed size, then calls one method for each group. Inside these, a small
 * local method creates the view, puts it into its state and places it by row or column. Views that
 * belong to an edge or the middle of a screen go into a masked window from AddWindow; the plates
 * go into a place of their own and are pulled into its corner by Put. Nothing is shared between
 * the groups but the page, so their positions have to be kept apart by hand.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Settings.Controls;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.App.MatchGallery;

/// <summary>What is always on the screen, in all its states, side by side. What comes and goes is on the page "Fight".</summary>
static class PartsPage
{
    /// <summary>
    /// How far the inner screen of a window reaches beyond the window itself, where the mask cuts
    /// it off.
    /// </summary>
    const float Margin = 24;

    public static void Show(SceneObject ground)
    {
        // Goes over the level picture that MatchPages.Add has already put on this ground.
        ground.AddImage("Plain ground", Rectangle.Fill(), null, Color.Hex(0x587990));
        ground.AddFacets(1680, 1050);
        // The groups are placed with fixed numbers inside this size. The plates reach furthest:
        // captions from 920 to 1230 across, the last place down to 592 + 22 + 56 = 670.
        SceneObject page = ground.AddElement("Page", Rectangle.At(Corner.Top, 0, 0, 1232, 680));
        page.Add(new ShrinkToFit(1280));
        AddScores(page);
        AddVitals(page);
        AddWeapons(page);
        AddCrosshairs(page);
        AddPlates(page);
    }

    static void AddScores(SceneObject page)
    {
        Add("Time", 0, static score => score.ShowTimeLeft(84));
        Add("Nobody can move yet, or little time is left", 1, static score => score.ShowTimeLeft(6));
        Add("The bomb is planted", 2, static score =>
        {
            score.SetBombTimerVisible(true);
            score.BeatBombTimer(0.6f, 0.13f);
            score.ShowFuse(18);
        });
        Add("The round is over", 3, static score => score.SetTimeVisible(false));

        void Add(string caption, int column, Action<TeamGameStatsView> fill)
        {
            // Columns are 316 apart, so column 2 starts at 632.
            TeamGameStatsView score = TeamGameStatsView.Add(AddWindow(page, caption, column * 316, 16, 204, 50));
            score.SetCtScore(7);
            score.SetTrScore(5);
            // The common state is set before fill, so that a sample can override it: "The round is
            // over" hides the time again.
            score.SetTimeVisible(true);
            fill(score);
            score.Owner.Active = true;   // without its players, who have no room here
        }
    }

    static void AddVitals(SceneObject page)
    {
        Add("Health, armour, money", 0, 86, 66, 3450, inSite: null);
        Add("From 20 health down", 1, 18, 0, 800, inSite: null);
        // The row given here decides the place, not the order of the calls: row 4 lies at 104 + 4
        // * 92 = 472, below the two rows with the bomb.
        Add("Below 60 health", 4, 36, 44, 800, inSite: null);
        Add("With the bomb", 2, 100, 100, 800, inSite: false);
        Add("With the bomb in a bomb site", 3, 100, 100, 800, inSite: true);

        void Add(string caption, int row, int health, int armor, int money, bool? inSite)
        {
            PlayerStatsView vitals = PlayerStatsView.Add(AddWindow(page, caption, 0, 104 + (row * 92), 404, 62));
            vitals.ShowVitals(health, armor);
            MoneyView.Add(vitals.Dock).ShowMoney(money);
            // Three cases in one value: null is a player without the bomb, false carries it
            // elsewhere, true carries it inside a bomb site. Only the last two add the indicator.
            if (inSite is { } isInSite)
                BombOwnerIndicator.Add(vitals.Dock).ShowBomb(isInSite);
        }
    }

    static void AddWeapons(SceneObject page)
    {
        Add("A gun", 0, WeaponId.M4, 24, ItemRarity.None);
        Add("With a rare skin", 1, WeaponId.M4, 24, ItemRarity.Rare);
        Add("From a quarter of the magazine down", 2, WeaponId.AKR, 7, ItemRarity.None);
        Add("A knife has no rounds", 3, WeaponId.Knife, 0, ItemRarity.None);

        void Add(string caption, int row, WeaponId id, short magazine, ItemRarity rarity)
        {
            WeaponInfoView weapon = WeaponInfoView.Add(AddWindow(page, caption, 444, 104 + (row * 92), 242, 62));
            // No cast to a gun here, unlike in ShowScore, because the knife passes through this
            // line too.
            weapon.ShowWeapon(WeaponResources.LoadParameters(id), rarity);
            // The capacity is 30 for each sample, whatever the weapon. A quarter of that is 7.5,
            // so the 7 rounds of the third row are just below it.
            weapon.ShowRounds(30, magazine, 90);
        }
    }

    static void AddCrosshairs(SceneObject page)
    {
        int row = 0;
        // One row for each value of the enum, so a new style appears by itself. The page has room
        // for six: row 5 ends at 104 + 460 + 22 + 62 = 648, and a seventh would pass 680.
        foreach (SightStyle style in Enum.GetValues<SightStyle>())
            AimView.Add(AddWindow(page, $"{style}", 760, 104 + (row++ * 92), 140, 62)).SetStyle(style);
    }

    static void AddPlates(SceneObject page)
    {
        const float x = 920;
        // The same three steps for each plate: create it in its place, give it its state, then let
        // Put move and show it.
        GameStateView state = GameStateView.Add(AddPlace("Waiting, warm-up, start", 104));
        state.SetText(LocalizedTerms.MatchStart.WarmUp, 24);
        Put(state);
        WeaponBuyButton buying = WeaponBuyButton.Add(AddPlace("Buying is possible", 178));
        buying.SetTimeLeft(14);
        Put(buying);
        WeaponBuyButton hurry = WeaponBuyButton.Add(AddPlace("For less than 5 seconds", 252));
        hurry.SetTimeLeft(4);
        Put(hurry);
        UntouchableView protection = UntouchableView.Add(AddPlace("Protected after a spawn", 326));
        protection.ShowRemaining(0.7f);
        Put(protection);
        ProgressView planting = ProgressView.Add(AddPlace("Planting", 420));
        planting.ShowAction(Icons.Bomb, LocalizedTerms.Defuse.Planting);
        planting.ShowProgress(0.64f, 2);
        Put(planting);
        ProgressView defusing = ProgressView.Add(AddPlace("Defusing", 506));
        defusing.ShowAction(Icons.Kit, LocalizedTerms.DefuseKit.Defusing);
        defusing.ShowProgress(0.5f, 4);
        Put(defusing);
        ProgressView late = ProgressView.Add(AddPlace("The bomb will go off before", 592));
        late.ShowAction(Icons.Kit, LocalizedTerms.DefuseKit.Defusing);
        // Same progress as the sample above; only isInVain differs, so the two can be compared.
        late.ShowProgress(0.5f, 4, isInVain: true);
        Put(late);

        SceneObject AddPlace(string caption, float top)
        {
            AddCaption(page, caption, x, top);
            // The caption is 18 high, so starting 22 below its top leaves a gap of 4. AddWindow
            // does the same.
            return page.AddElement("Place", Rectangle.At(Corner.TopLeft, x, top + 22, 300, 56));
        }

        // These lie somewhere around the middle of a screen.
        static void Put(View view)
        {
            Rectangle place = view.Owner.Require<Rectangle>();
            // Anchors and pivot all go to the top left corner, so that the position zero set next
            // puts the view's corner exactly on that of its place. Moving the pivot alone would
            // leave it hanging from its old anchor.
            place.AnchorMin = place.AnchorMax = place.Pivot = new Vector2(0, 1);
            place.Position = Vector2.Zero;
            view.Show();
        }
    }

    /// <summary>A cut-out of a screen, for parts that grow out of its edge or lie in its middle.</summary>
    static SceneObject AddWindow(SceneObject page, string caption, float x, float top, float width, float height)
    {
        AddCaption(page, caption, x, top);
        SceneObject window = page.AddElement("Window", Rectangle.At(Corner.TopLeft, x, top + 22, width, height));
        window.Add(new Mask());
        // Returns the inner screen, not the window: a view added to it takes its edges from the
        // screen and is clipped by the mask around it.
        return window.AddElement("Screen", Rectangle.Fill(new Edges(-Margin, 0)));
    }

    /// <summary>
    /// The style is a changed copy, so the shared small style keeps its weight. The shadow is set
    /// on the text that AddText returns.
    /// </summary>
    static void AddCaption(SceneObject page, string caption, float x, float top) =>
        page.AddText("Caption", Rectangle.At(Corner.TopLeft, x, top, 310, 18), caption, TextStyles.Small with { Weight = FontWeight.SemiBold }).Shadow = Colors.Shadow;
}
