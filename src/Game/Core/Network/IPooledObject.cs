namespace Quorvane.Zandrove.Relay;

/// <summary>What <see cref="NetworkObjectPool"/> tells the objects that it keeps.</summary>
public interface IPooledObject
{
    /// <summary>Once, right after the pool has made the object.</summary>
    void OnPoolCreate();

    /// <summary>Each time the pool hands the object out.</summary>
    void Initialize();

    /// <summary>Each time the object is given back.</summary>
    void OnReturnToPool();
}
