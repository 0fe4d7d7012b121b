using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Effects;

/// <summary>Somebody to whom a camera flies. They may fall, live anew somewhere else or leave meanwhile, and are then where they were last.</summary>
sealed class FilmedPlayer
{
    /// <summary>Nobody runs so far in a frame: the body belongs to another life. Metres.</summary>
    const float Leap = 3;

    const float SecondsToFall = 0.3f;

    /// <summary>Of the hip of somebody who lies there, in metres.</summary>
    const float HipHeight = 0.3f;

    readonly Func<(Vector3 Feet, bool HasFallen)?> find;

    /// <param name="body">While they live.</param>
    /// <param name="stood">Where they are if they have gone already.</param>
    FilmedPlayer(Func<(Vector3 Feet, bool HasFallen)?> find, SceneObject? body, Vector3 stood)
    {
        this.find = find;
        Body = body;
        (Feet, bool hasFallen) = find() ?? (stood, false);
        Stands = !hasFallen;
        Fallen = hasFallen ? 1 : 0;
    }

    public SceneObject? Body { get; }

    public Vector3 Feet { get; private set; }

    public bool Stands { get; private set; }

    /// <summary>From 0 for who stands to 1.</summary>
    public float Fallen { get; private set; }

    public static FilmedPlayer Of(int actorNumber, Vector3 stood) => new(() => Find(actorNumber), PlayerManager.Instance.GetPlayer(actorNumber)?.Owner, stood);

    public static FilmedPlayer Of(Transform body) =>
        new(() => body.Owner.Exists() && body.Owner.ActiveInHierarchy ? (body.Position, false) : null, body.Owner, body.Position);

    /// <returns>False if they are gone, or another one has come in their place.</returns>
    public bool Follow(float seconds)
    {
        bool isThere = false;
        if (find() is { } now && (Stands || now.HasFallen) && Vector3.Distance(now.Feet, Feet) < Leap)
        {
            (Feet, Stands) = (now.Feet, !now.HasFallen);
            isThere = true;
        }
        else
        {
            Stands = false;
        }

        if (!Stands)
            Fallen = Math.Min(1, Fallen + (seconds / SecondsToFall));
        return isThere;
    }

    /// <summary>The living by their feet, the dead by the body that they have left. Null for those who are gone.</summary>
    static (Vector3 Feet, bool HasFallen)? Find(int actorNumber)
    {
        if (PlayerManager.Instance.GetPlayer(actorNumber) is { Health: > 0 } player)
            return (player.Transform.Position, false);
        if (RagdollManager.Instance.GetActive(actorNumber) is { } body)
            return (body.Biped.RequireBone(BoneId.Hip).Position - (Vector3.UnitY * HipHeight), true);
        return null;
    }
}
