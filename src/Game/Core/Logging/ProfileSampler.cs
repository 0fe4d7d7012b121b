namespace Quorvane.Zandrove;

/// <summary>Marks the steps of hot code for a profiler. Without one its calls do nothing and cost nothing.</summary>
public sealed class ProfileSampler
{
    ProfileSampler(string name) => Name = name;

    public string Name { get; }

    public static ProfileSampler Create(string name) => new(name);

    public void Begin(string section)
    {
    }

    /// <summary>Begins a section for an item that is about to be processed.</summary>
    public void Begin(object target)
    {
    }

    public void End()
    {
    }
}
