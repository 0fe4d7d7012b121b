/*
 * Adds a tool window and a distance label to the bomb test scene. Start builds both, one button
 * for each weapon below Bomb and four for the other tools, and leaves the window hidden. Update
 * then reads the keys, keeps the label current and hooks into the controls, where firesNonStop is
 * read whenever input passes through. The buttons act through the same fields, so a click takes
 * effect without rebuilding anything.
 */
using System.Globalization;
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>
/// A playground with a window of tools: any weapon, one that fires without pause, a life that nobody takes, silence. M opens it, Escape
/// closes it. L leaves the camera where it is, to hear the player from there.
/// </summary>
public sealed class SoundTestScene : BombTesting
{
    const int Width = 620, Row = 64, Columns = 4;

    Text distance = null!;
    View tools = null!;
    /// <summary>
    /// No real distance gives -1, so the first one is always written.
    /// </summary>
    int shownDistance = -1;
    bool firesNonStop;

    /// <summary>Before the sound was turned off; null while it is on.</summary>
    float? usualVolume;

    public override void Start()
    {
        base.Start();
        SceneObject canvas = new SceneObject("Tools").With(new Canvas { Order = CanvasOrder.MatchScreens });
        distance = canvas.AddText("Distance", Rectangle.At(Corner.TopRight, Space.Screen, Space.Screen, 240, 24), "", TextStyles.Body, alignment: Corner.Right);
        distance.Shadow = Colors.Shadow;

        SceneObject panel = canvas.AddFloatingPanel("Window", Rectangle.At(Corner.Center, 0, 0, Width, 0));
        panel.Get<Rectangle>()!.FitHeight = true;
        // What the padding on both sides and the three gaps between four columns leave, shared
        // evenly.
        float cellWidth = (Width - (Space.Medium * 2) - (Space.Small * (Columns - 1))) / Columns;
        panel.Add(new GridLayout { Padding = new Edges(Space.Medium), CellSize = new Vector2(cellWidth, Row), Spacing = new Vector2(Space.Small), Columns = Columns });
        panel.Add(new WantsCursor());
        tools = panel.Add(new View());
        // Relies on the order of the enum: Bomb and the ids after it get no button.
        foreach (WeaponId id in WeaponResources.AllWeaponIds.Where(static id => id < WeaponId.Bomb))
        {
            WeaponParameters weapon = WeaponResources.LoadParameters(id);
            // The player is looked up at the click, not here, so the button also serves later
            // lives and does nothing without a player.
            ButtonEx button = AddTool(weapon.DisplayName, () => LocalPlayer?.Weaponry.GiveWeapon(id, WeaponTakeMode.SetAndTake));
            button.Owner.FindChild("Content")!.Require<Rectangle>().Position = new Vector2(0, -18);
            button.Owner.AddImage("Weapon", Rectangle.Along(Side.Top, 32, 5, Space.Medium), weapon.Sprites.Line).KeepProportions = true;
        }

        AddTool("No wounds", () => BeginLife(unhurt: true));
        AddTool("Usual wounds", () => BeginLife(unhurt: false));
        AddTool("Endless fire", () => firesNonStop = !firesNonStop);
        AddTool("Sound on, off", Mute);
        tools.Hide();

        // Each tool closes the window after its use. The caption is also the object's name.
        ButtonEx AddTool(string caption, Action use)
        {
            ButtonEx button = panel.AddButton(caption, Rectangle.Sized(0, 0), caption);
            button.Clicked += () =>
            {
                use();
                tools.Hide();
            };
            return button;
        }
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        // Tried every frame, because the controls may appear later than this scene. A modifier
        // that is already set stays, and the player's own fire still counts when endless fire is
        // off.
        if (PlayerControls.Instance is { InputModifier: null } controls)
            controls.InputModifier = input => input with { Fire = input.Fire || firesNonStop };
        if (World.Input.WentDown(Key.M))
            tools.Show();
        if (World.Input.WentDown(Key.Escape))
            tools.Hide();
        // The keys above work without a player or camera; the distance and L need both.
        if (LocalPlayer is not { } player || MainCamera == null)
            return;
        ShowDistance(Vector3.Distance(player.Transform.Position, MainCamera.Transform.Position));
        if (!World.Input.WentDown(Key.L))
            return;
        // The player's view mode is the only memory of this switch: in first person L lets go of
        // the cameras, otherwise it takes them back.
        if (player.ViewMode == ViewMode.FPS)
        {
            player.ReleaseCameras();
            player.SwitchToThirdPerson();
        }
        else
        {
            LookThroughEyes(player);
        }
    }

    /// <summary>
    /// The choice is set before the spawn, so that the new life begins with it.
    /// </summary>
    void BeginLife(bool unhurt)
    {
        IsUnhurt = unhurt;
        SpawnPlayer();
    }

    /// <summary>
    /// The first call stores the volume, say 0.8, and sets 0; the second sets 0.8 again and stores
    /// null. A stored 0 still counts as muted, since only null means on.
    /// </summary>
    void Mute()
    {
        float volume = World.Audio.MasterVolume;
        World.Audio.MasterVolume = usualVolume ?? 0;
        usualVolume = usualVolume == null ? volume : null;
    }

    void ShowDistance(float metres)
    {
        // Cut, not rounded: 12.37 gives 123 and shows 12.3. The text is rebuilt only when the
        // tenths change.
        int tenths = (int)(metres * 10);
        if (tenths == shownDistance)
            return;
        shownDistance = tenths;
        distance.Value = string.Create(CultureInfo.InvariantCulture, $"{tenths / 10f:0.0} m to the player");
    }
}
