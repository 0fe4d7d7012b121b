namespace Quorvane.Vorn;

/// <summary>A listing of servers with the results of their health checks.</summary>
public sealed class ServerList
{
    public ServerEntry[] Entries { get; set; } = [];
}

public sealed class ServerEntry
{
    public ServerNode Node { get; set; } = new();
    public ServerService Service { get; set; } = new();
    public HealthCheck[] Checks { get; set; } = [];
}

/// <summary>The machine. A listing says more about it than a client needs.</summary>
public sealed class ServerNode;

public sealed class ServerService
{
    public string Id { get; set; } = "";
    public string Name { get; set; } = "";
    public string Address { get; set; } = "";
    public int Port { get; set; }
}

public sealed class HealthCheck
{
    public const string Passing = "passing";

    public string Node { get; set; } = "";
    public string Id { get; set; } = "";
    public string Name { get; set; } = "";
    public string Status { get; set; } = "";
    public string Notes { get; set; } = "";
    public string Output { get; set; } = "";
}
