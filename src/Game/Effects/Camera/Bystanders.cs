using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Effects;

/// <summary>
/// Takes a friend out of the picture in whom the camera stands: players can walk through each other. All others are solid. A face before a wall
/// whose bricks shone through it looked like a fault, and so did somebody who went and came back with each step. While a death shows the killer,
/// everybody else goes: whoever was larger in the picture was taken for them.
/// </summary>
public sealed class Bystanders : Component
{
    /// <summary>Metres from the camera to the middle of a body. Who is gone comes back a little farther away than they went.</summary>
    const float GoneWithin = 0.6f, BackFrom = 0.95f;

    const float SecondsToFade = 0.15f, SecondsGone = 0.5f;

    readonly List<Bystander> faded = [];
    StillFigure? killer;

    public override void LateUpdate(float seconds)
    {
        if (!PlayerManager.IsCreated)
            return;
        killer = Owner.Get<HighlightEffect>()?.Killer is { } shown && shown.Exists() ? shown : null;
        foreach (PlayerController player in PlayerManager.Instance.RemotePlayers)
        {
            if (MayGo(player) && IsWithin(player, GoneWithin) && !IsFading(player))
                faded.Add(new Bystander(player));
        }

        for (int i = faded.Count - 1; i >= 0; i--)
        {
            Bystander bystander = faded[i];
            if (MayGo(bystander.Player) && bystander.Fade(IsWithin(bystander.Player, BackFrom), seconds))
                continue;
            bystander.Restore();
            faded.RemoveAt(i);
        }
    }

    public override void OnDisabled()
    {
        foreach (Bystander bystander in faded)
            bystander.Restore();
        faded.Clear();
    }

    bool MayGo(PlayerController player) =>
        player.Exists() && player.Health > 0 && player.ViewMode != ViewMode.FPS && (killer != null ? !killer.IsOf(player) : player.Team.IsOwn());

    bool IsFading(PlayerController player)
    {
        foreach (Bystander bystander in faded)
        {
            if (bystander.Player == player)
                return true;
        }

        return false;
    }

    bool IsWithin(PlayerController player, float metres)
    {
        const float height = 1.8f;
        if (killer != null)
            return true;
        Vector3 way = player.Transform.Position - Transform.Position;
        return way.Y <= 0 && way.Y >= -height - metres && (way with { Y = 0 }).Length() < metres;
    }

    /// <summary>Body and weapon, and how they looked before.</summary>
    sealed class Bystander(PlayerController player)
    {
        readonly List<(Renderer Renderer, Material? Before, Material Glass)> parts = [];
        readonly ContactShadow? shadow = player.Owner.Get<ContactShadow>();
        readonly float shadowSize = player.Owner.Get<ContactShadow>()?.Size ?? 0;
        object? weapon;
        float faded;
        float secondsToStay;

        public PlayerController Player => player;

        /// <returns>False once they look as before.</returns>
        public bool Fade(bool isNear, float seconds)
        {
            secondsToStay = isNear ? SecondsGone : secondsToStay - seconds;
            faded = Math.Clamp(faded + ((secondsToStay > 0 ? seconds : -seconds) / SecondsToFade), 0, 1);
            if (faded == 0)
                return false;
            if (!IsComplete)
            {
                Restore();
                TakeParts();
            }

            shadow?.Size = shadowSize * (1 - faded);
            Color tint = Color.White with { A = (byte)(byte.MaxValue * (1 - faded)) };
            foreach (var (_, _, glass) in parts)
                glass.Tint = tint;
            return true;
        }

        public void Restore()
        {
            shadow?.Size = shadowSize;
            foreach (var (renderer, before, glass) in parts)
            {
                if (renderer.Exists() && renderer.Material == glass)
                    renderer.Material = before;
                World.Current.Destroy(glass);
            }

            parts.Clear();
        }

        /// <summary>False once they have another weapon in hand, or somebody else has changed their look.</summary>
        bool IsComplete => parts.Count > 0 && player.Weaponry.CurrentWeapon == weapon && parts.TrueForAll(static part => part.Renderer.Material == part.Glass);

        void TakeParts()
        {
            weapon = player.Weaponry.CurrentWeapon;
            foreach (Renderer renderer in player.Owner.GetAllBelow<Renderer>())
            {
                Material? before = renderer.Material;
                renderer.Material = GlassLook.Of(before);
                parts.Add((renderer, before, renderer.Material));
            }
        }
    }
}
