using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Controls;

/// <summary>Health and armour, in the lower left corner.</summary>
public sealed class PlayerStatsView : HudComponentView
{
    /// <summary>From here down health is red: the player's own, and that of team-mates beside the score.</summary>
    public const int LowHealth = 20;

    /// <summary>Below it the field grows warmer, up to so much of the red: with 23 of 100 left, it looked as if all were well.</summary>
    const int WarmHealth = 60;

    const float WarmestRed = 0.6f;

    const float FullHealth = PlayerPropertiesExtensions.MostHealth;
    const float FullArmor = PlayerPropertiesExtensions.MostArmor;

    /// <summary>For so long the field is bright after a hit. Red means that little is left, and nothing else.</summary>
    const float HitSeconds = 0.2f;

    /// <summary>The number on it is read in just that moment.</summary>
    static readonly Color Hit = Colors.Text.WithAlpha(0.25f);

    Image healthField = null!;
    Text healthText = null!;
    Text armorText = null!;
    GlidingBar healthBar = null!;
    GlidingBar armorBar = null!;
    int health;
    float secondsBright;
    bool isNew = true;

    /// <summary>Modes add their fields here, with <see cref="Parts.AddDockField"/>: money, the bomb.</summary>
    public SceneObject Dock => Owner;

    public static PlayerStatsView Add(SceneObject canvas)
    {
        SceneObject dock = canvas.AddDock("Vitals", Corner.BottomLeft, Space.Screen, 60);
        dock.AddDockEdge();
        Image health = dock.AddDockField("Health", 132);
        Image armor = dock.AddDockField("Armor", 88);
        return dock.Add(new PlayerStatsView
        {
            healthField = health,
            healthText = AddNumber(health.Owner, Icons.Health, 20, 9, TextStyles.HudLarge, Colors.Text),
            healthBar = AddGauge(health.Owner),
            armorText = AddNumber(armor.Owner, Icons.Armor, 16, 7, TextStyles.HudMedium, Colors.TextSoft),
            armorBar = AddGauge(armor.Owner),
        });
    }

    public override void SetPlayer(PlayerController? player) => isNew = true;

    public override void UpdateView(PlayerController player) => ShowVitals(player.Health, player.Armor, World.Clock.FrameTime);

    /// <param name="seconds">Since the last call.</param>
    public void ShowVitals(int newHealth, int armor, float seconds = 0)
    {
        secondsBright = isNew ? 0 : newHealth < health ? HitSeconds : Math.Max(0, secondsBright - seconds);
        health = newHealth;
        healthText.Write(health);
        armorText.Write(armor);
        healthField.Color = Color.Blend(GroundAt(health), Hit, health <= LowHealth ? 0 : secondsBright / HitSeconds);
        if (isNew)
        {
            healthBar.Reset(health / FullHealth);
            armorBar.Reset(armor / FullArmor);
            isNew = false;
            return;
        }

        healthBar.SetValue(health / FullHealth);
        armorBar.SetValue(armor / FullArmor);
    }

    static Color GroundAt(int health)
    {
        float warmth = (WarmHealth - health) / (float)(WarmHealth - LowHealth);
        return health <= LowHealth ? Colors.Danger : Colors.Danger.WithAlpha(WarmestRed * Math.Clamp(warmth, 0, 1));
    }

    static GlidingBar AddGauge(SceneObject field) => field.AddGlidingBar("Bar", Rectangle.Along(Side.Top, 4), Colors.Text);

    static Text AddNumber(SceneObject field, Icon icon, float size, float gap, TextStyle style, Color iconColor)
    {
        SceneObject line = field.AddElement("Line", Rectangle.Fill(new Edges(0, 0, 0, 4)));
        line.Add(new HorizontalLayout { Alignment = Corner.Center, Spacing = gap, Stretch = false });
        line.AddImage("Icon", Rectangle.Sized(size, size), icon, iconColor);
        return line.AddText("Number", Rectangle.Fitted(), "0", style);
    }
}
