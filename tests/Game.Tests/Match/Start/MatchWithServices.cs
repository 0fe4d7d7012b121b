using Quorvane.Zandrove.Tests.WebSocket;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Tests.Match.Start;

/// <summary>Two players in a match. The first leads it, and has a line to the services beside the relay's.</summary>
sealed class MatchWithServices : IDisposable
{
    int letIn;

    public MatchWithServices()
    {
        Leader = new MatchVisitor(Worlds, 0);
        Other = new MatchVisitor(Worlds, 1);
        Leader.In(() =>
        {
            FoxieVorn.Install(Server.Open, new ServicesLogIn("test", 1)).Connect();
            return true;
        });
        Run(1);
        Leader.EnterAndPlay();
        Other.EnterAndPlay();
    }

    public RelayWorlds Worlds { get; } = new(2);

    public ScriptedServices Server { get; } = new() { OpensRooms = true };

    public MatchVisitor Leader { get; }

    public MatchVisitor Other { get; }

    /// <summary>The services let everybody in who asks.</summary>
    public void Run(double seconds)
    {
        for (double passed = 0; passed < seconds; passed += 0.25)
        {
            Worlds.Run(0.25);
            for (; letIn < Server.LogIns; letIn++)
                Server.LetIn();
        }
    }

    public void Dispose() => Worlds.Dispose();
}
