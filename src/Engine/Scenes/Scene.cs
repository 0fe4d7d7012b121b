namespace Quorvane.Engine;

/// <summary>A set of objects that come and go together.</summary>
public sealed class Scene
{
    internal Scene(World world, string name, bool isReady)
    {
        World = world;
        Name = name;
        IsReady = isReady;
    }

    public World World { get; }

    public string Name { get; }

    /// <summary>The topmost objects, in order.</summary>
    public ReadOnlySpan<SceneObject> Roots => RootList.Read();

    /// <summary>False while the scene is being built: its objects all become active together when it stands.</summary>
    public bool IsReady { get; private set; }

    internal SiblingList RootList { get; } = new();

    internal void Activate()
    {
        IsReady = true;
        for (int i = 0; i < RootList.Count;)
        {
            // Its creation call may take it out of the scene; then the next one has its place.
            SceneObject root = RootList[i];
            root.UpdateActivity();
            if (i < RootList.Count && RootList[i] == root)
                i++;
        }
    }

    internal void DestroyAll()
    {
        while (RootList.Count > 0)
            RootList[RootList.Count - 1].Remove();
    }
}
