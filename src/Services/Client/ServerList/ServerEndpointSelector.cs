namespace Quorvane.Vorn;

/// <summary>Picks a server at random among those whose health checks all pass.</summary>
public sealed class ServerEndpointSelector(Random random) : VornServiceBase
{
    public ServerList? ServerList { get; set; }

    public override Task Load() => Task.CompletedTask;

    /// <returns>Such as "tcp://10.0.0.5:2222"; null when no server is healthy.</returns>
    public string? SelectEndpoint()
    {
        ServerEntry[] healthy = [.. (ServerList?.Entries ?? []).Where(entry => entry.Checks.All(check => check.Status == HealthCheck.Passing))];
        if (healthy.Length == 0)
            return null;

        ServerService chosen = healthy[random.Next(healthy.Length)].Service;
        return $"tcp://{chosen.Address}:{chosen.Port}";
    }
}
