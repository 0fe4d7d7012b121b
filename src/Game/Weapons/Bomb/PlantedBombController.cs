using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Weapons;

/// <summary>
/// The bomb where somebody has planted it. It counts down by the server's time, flashes and beeps ever faster, and holds one tone at
/// the end. Whether it explodes or is defused, others decide.
/// </summary>
public sealed class PlantedBombController : Component
{
    /// <summary>What whoever defuses makes good each second of the way on which they turn it.</summary>
    const float TurnRate = 12;

    BombParameters parameters = null!;
    BombIndicator indicator = null!;
    Transform model = null!;
    PlantedBombBeepSound beepSound = null!;
    SoundInstance detonationSound = null!;
    SoundInstance defusedSound = null!;
    ParticleEffect explosion = null!;
    int explosionBurst;
    float untilBeep;
    int step;
    Action? beepHandler;
    Vector3 middle;   // of the model
    float turned;
    float turnedTo;

    public bool IsPlanted { get; private set; }

    /// <summary>Server time.</summary>
    public double PlantTime { get; private set; }

    /// <summary>Once. It lies out of sight until it is planted.</summary>
    public void Initialize(BombParameters bomb, BombSoundParameters sounds)
    {
        parameters = bomb;
        SceneObject placed = WeaponResources.PlaceModel(WeaponId.Bomb, Owner);
        placed.Require<WeaponMaterialController>().Initialize(0);
        placed.Require<WeaponMaterialController>().Refresh();
        indicator = placed.Add(new BombIndicator());
        model = placed.Transform;
        middle = Transform.InversePoint(placed.GetBelow<MeshRenderer>(includeInactive: true)!.Bounds.Centre) with { Y = 0 };
        explosion = Assets.Load<ParticleEffect>("data/effects/bomb-explosion.json");
        World.Current.Drawing.Particles.Prepare(explosion);
        beepSound = new PlantedBombBeepSound(World.Audio.Create(sounds.BeepSoundEvent));
        detonationSound = World.Audio.Create(sounds.DetonatedEvent);
        defusedSound = World.Audio.Create(sounds.DefusedEvent);
        Owner.Active = false;
    }

    /// <param name="position">On the ground.</param>
    /// <param name="yRotation">Where the planter looked, in degrees.</param>
    /// <param name="beepHandler">Called with each beep.</param>
    public void Plant(Vector3 position, float yRotation, double plantTime, Action beepHandler)
    {
        if (IsPlanted)
            throw new InvalidOperationException("The bomb is planted already.");
        Vector3 place = position + parameters.BombOffset;
        Transform.SetPose(place, Rotations.FromAngles(parameters.BombRotation + new Vector3(0, yRotation, 0)));
        beepSound.Position = detonationSound.Position = defusedSound.Position = place;
        PlantTime = plantTime;
        this.beepHandler = beepHandler;
        (step, untilBeep) = (0, 0);
        (turned, turnedTo) = (0, 0);
        Turn(0);
        IsPlanted = true;
        Owner.Active = true;
        Enabled = true;
    }

    public override void Update(float seconds)
    {
        float remaining = (float)(parameters.DetonationDuration - (RelayNetwork.Client.ServerTime - PlantTime));
        if (remaining <= parameters.FinalClipTime)
        {
            indicator.Play(BombIndicator.Steady, parameters.PlantedIndicatorBrightness, loops: false);
            beepSound.SetStep(BombSoundParameters.FinalElementIndex);
            Enabled = false;
            return;
        }

        untilBeep -= seconds;
        if (untilBeep > 0)
            return;
        BombBeepStep[] steps = parameters.BeepSteps;
        while (step + 1 < steps.Length && steps[step + 1].Time > remaining)
            step++;
        untilBeep = steps[step].Interval;
        beepSound.SetStep(step);
        indicator.Play(untilBeep, parameters.PlantedIndicatorBrightness, loops: false);
        beepHandler?.Invoke();
    }

    /// <summary>Whoever kneels down before it turns its keys and wires towards them. Only what one sees turns.</summary>
    public void TurnTowards(Vector3 place)
    {
        Vector3 way = Transform.InversePoint(place);
        turnedTo = float.RadiansToDegrees(MathF.Atan2(-way.X, -way.Z));
    }

    /// <param name="isHeard">Not for what happened before this client came.</param>
    public void ShowDefuse(bool isHeard)
    {
        FallSilent();
        if (isHeard)
            defusedSound.Start();
    }

    /// <param name="isSeen">Not for what happened before this client came.</param>
    public void Explode(bool isSeen)
    {
        FallSilent();
        if (!isSeen)
            return;
        detonationSound.Start();
        explosionBurst = World.Drawing.Particles.Play(
            explosion, Transform.Position + parameters.ExplosionParticleOffset, Rotations.Look(Vector3.UnitY, Vector3.UnitZ));
    }

    /// <summary>Takes it away.</summary>
    public void Clear()
    {
        FallSilent();
        detonationSound.Stop();
        defusedSound.Stop();
        World.Drawing.Particles.Stop(explosionBurst);
        beepHandler = null;
        IsPlanted = false;
        Owner.Active = false;
    }

    public override void OnDestroyed()
    {
        beepSound.Release();
        detonationSound.Release();
        defusedSound.Release();
    }

    public override void LateUpdate(float seconds)
    {
        float missing = Rotations.WrapDegrees(turnedTo - turned);
        if (MathF.Abs(missing) > 0.1f)
            Turn(turned + (missing * (1 - MathF.Exp(-TurnRate * seconds))));
    }

    /// <summary>About its middle: the model's own origin is the handle by which it is carried.</summary>
    void Turn(float degrees)
    {
        turned = degrees;
        Quaternion turn = Rotations.FromAngles(0, degrees);
        model.SetLocalPose(-Vector3.Transform(middle, turn), turn);
    }

    void FallSilent()
    {
        Enabled = false;
        indicator.Stop();
        beepSound.Stop();
    }
}
