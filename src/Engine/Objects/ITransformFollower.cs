namespace Quorvane.Engine;

/// <summary>Keeps a copy of an object's pose up to date without looking at it in every frame.</summary>
interface ITransformFollower
{
    /// <summary>The pose or the layer may have changed. Take a note and read them later.</summary>
    void OnTransformChanged();
}
