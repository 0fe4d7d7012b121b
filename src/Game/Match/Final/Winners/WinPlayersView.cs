/*
 * Stages the end of the match: three steps rise from below the screen, the third place first and
 * the winner last, and then rays light up behind them. ShowPlayers fills the steps, starts the
 * winner's music and sets the clock, passed, back to zero. From then on Update derives every
 * position, the rays' strength and their angle from that clock alone. Each Step looks after its
 * own block, face, name and badge.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Match;

/// <summary>The three best players on their steps, in front of the level.</summary>
sealed class WinPlayersView : View
{
    const float SecondsBetweenSteps = 0.25f;
    /// <summary>
    /// The first place starts after two pauses, 0.5 seconds, and takes Motion.Announce to arrive:
    /// the rays wait for that.
    /// </summary>
    const float RaysComeAfter = (2 * SecondsBetweenSteps) + Motion.Announce;
    const float RaysTurn = 6;   // degrees a second
    const float RaysAlpha = 0.34f;

    RawImage background = null!;
    Text decision = null!;
    Image rays = null!;
    Step first = null!;
    Step second = null!;
    Step third = null!;
    EquippedSoundView music = null!;
    /// <summary>
    /// Seconds since ShowPlayers. It runs on after the steps have arrived, because the rays keep
    /// turning.
    /// </summary>
    float passed;

    public static WinPlayersView Add(SceneObject parent)
    {
        SceneObject root = parent.AddElement("Best players", Rectangle.Fill());
        RawImage background = root.AddElement("Level", Rectangle.Fill()).Add(new RawImage());
        root.AddImage("Shade", Rectangle.Fill(), null, Colors.Night.WithAlpha(0.4f));
        Image rays = root.AddImage("Rays", Rectangle.At(Corner.Center, 0, 20, 600, 600), Assets.Load<PictureSprite>("pictures/interface/rays.png"));
        root.AddText("Title", Rectangle.At(Corner.Top, 0, 64, 900, 62), static () => LocalizedTerms.Winners.Ranking, TextStyles.Display, null, Corner.Center).Shadow = Colors.Shadow;
        Text decision = root.AddText("Decision", Rectangle.At(Corner.Top, 0, 128, 900, 30), "", new TextStyle(21, FontWeight.SemiBold, 1.3f), null, Corner.Center);
        decision.Shadow = Colors.Shadow;
        SceneObject steps = root.AddElement("Steps", Rectangle.At(Corner.Bottom, 0, 0, 806, 520));
        root.Active = false;
        // The steps stand side by side with gaps of 8: the second from 0 to 250, the first from
        // 258 to 548, the third from 556 to 806, which is the full width of their parent. Whoever
        // changes one width has to move the neighbours too.
        return root.Add(new WinPlayersView
        {
            background = background,
            decision = decision,
            rays = rays,
            second = new Step(steps, 2, 0, 250, 330),
            first = new Step(steps, 1, 258, 290, 440),
            third = new Step(steps, 3, 556, 250, 280),
            music = EquippedSoundView.Add(root, Rectangle.At(Corner.TopRight, Space.Screen, Space.Screen, 0, 52)),
        });
    }

    public void SetBackground(Texture picture) => background.Texture = picture;

    public void ShowPlayers(WinPlayers winners, string how)
    {
        Show();
        decision.Value = how;
        first.Show(winners.FirstPlace);
        second.Show(winners.SecondPlace);
        third.Show(winners.ThirdPlace);
        music.ShowSound(winners.FirstPlace);
        passed = 0;
        // Puts the steps at their start at once, or they would stand where the last showing left
        // them until the next update.
        Update(0);
    }

    public override void Update(float seconds)
    {
        passed += seconds;
        background.CutToFit();
        // A step whose turn hasn't come gets negative seconds, and one that has arrived gets ever
        // more, so Rise depends on Motion.Arrive holding its ends outside 0 to 1.
        third.Rise(passed);
        second.Rise(passed - SecondsBetweenSteps);
        first.Rise(passed - (2 * SecondsBetweenSteps));
        // The rays take one second to reach RaysAlpha: half a second after RaysComeAfter they are
        // at 0.17.
        rays.Color = Color.White.WithAlpha(RaysAlpha * Math.Clamp(passed - RaysComeAfter, 0, 1));
        rays.Rectangle.Rotation = passed * -RaysTurn;
    }

    /// <summary>
    /// One place with its player. The constructor builds it for good, Show exchanges the player,
    /// and Rise only moves it.
    /// </summary>
    sealed class Step
    {
        readonly SceneObject owner;
        readonly Rectangle rectangle;
        readonly float x;
        readonly float height;
        readonly int place;
        readonly Image ground;
        readonly FramedFace face;
        readonly Text name;
        readonly Image badge;

        /// <param name="height">From the lower edge of the screen to the top of the face.</param>
        public Step(SceneObject parent, int place, float x, float width, float height)
        {
            const float hidden = Shapes.PanelRadius;   // the lower corners lie below the screen
            bool isFirst = place == 1;
            float faceSize = isFirst ? 128 : 96;
            (this.place, this.x, this.height) = (place, x, height);
            owner = parent.AddElement($"Place {place}", Rectangle.At(Corner.BottomLeft, x, 0, width, height));
            rectangle = owner.Get<Rectangle>()!;
            // The block begins 0.62 of the face's size below the owner's top, so the face stands
            // partly above it: of 128, some 79 look out and 49 overlap the block.
            SceneObject block = owner.AddElement("Step", Rectangle.Fill(new Edges(0, -hidden, 0, faceSize * 0.62f)));
            block.Add(new Mask { Radius = Shapes.PanelRadius });
            ground = block.AddImage("Ground", Rectangle.Fill());
            block.AddFacets(width, height, place * 220);
            TextStyle number = new(isFirst ? 170 : 120, FontWeight.Bold, 1, -0.05f);
            // The block reaches down below the screen by hidden, which is added here so that the
            // number stands 4 above the screen's edge.
            block.AddText("Number", Rectangle.Along(Side.Bottom, number.Size, hidden + 4), $"{place}", number, Color.White.WithAlpha(0.3f), Corner.Center);
            face = new FramedFace(owner, Rectangle.At(Corner.Top, 0, 0, faceSize, faceSize), Shapes.PanelRadius, isFirst ? 5 : 3);
            TextStyle names = new(isFirst ? 30 : 22, FontWeight.Bold, 1.25f, -0.015f);
            name = owner.AddText("Name", Rectangle.Along(Side.Top, names.Size * names.LineHeight, faceSize + 14, margin: Space.Small), "", names, null, Corner.Center);
            name.Overflow = TextOverflow.Dots;
            badge = owner.AddImage("Badge", Rectangle.At(Corner.Top, 0, faceSize + 56, 56, 56));
            badge.Owner.Active = isFirst;
        }

        public void Show(RelayPlayer? player)
        {
            // An empty place vanishes and leaves a gap, as the others have fixed positions.
            owner.Active = player != null;
            if (player == null)
                return;
            SideColors side = player.GetTeam().Colors();
            ground.Color = side.Wide;
            face.Show(player, place == 1 ? Colors.Accent : side.Light);
            name.Value = player.ShortName();
            badge.ShowBadge(player);
        }

        /// <summary>
        /// Moves the step from below the screen up to its place. The first, 440 high, starts at
        /// -448, so that its top lies 8 under the edge, and ends at 0.
        /// </summary>
        public void Rise(float seconds) =>
            rectangle.Position = new Vector2(x, -(height + 8) * (1 - Motion.Arrive(seconds / Motion.Announce)));
    }
}
