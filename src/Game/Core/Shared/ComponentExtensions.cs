using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>Lookups for what must be there: a miss throws <see cref="MissingComponentException"/>, which names object and class.</summary>
public static class ComponentExtensions
{
    public static T GetRequiredComponent<T>(this Component component)
        where T : class => component.Owner.Require<T>();

    public static T GetRequiredComponent<T>(this SceneObject sceneObject)
        where T : class => sceneObject.Require<T>();

    /// <summary>The first on the object or below it, depth first.</summary>
    public static T GetRequiredComponentInChildren<T>(this Component component, bool includeInactive = false)
        where T : class => component.Owner.GetRequiredComponentInChildren<T>(includeInactive);

    /// <summary>The first on the object or below it, depth first.</summary>
    public static T GetRequiredComponentInChildren<T>(this SceneObject sceneObject, bool includeInactive = false)
        where T : class => sceneObject.GetBelow<T>(includeInactive) ?? throw new MissingComponentException(sceneObject, typeof(T));
}
