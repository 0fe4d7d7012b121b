/*
 * Runs a relay and ten clients in one world, so that screens of a match find a real room with
 * filled-in players. OnCreated connects the clients, and Update passes their messages on and calls
 * LeadIn while a callback waits. LeadIn brings each client into the room and gives it its results
 * over several frames. Once all have a team it adds what is missing, such as chat and health, and
 * calls back.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.App.MatchGallery;

/// <summary>A real room in this process with ten players who only have names, faces and results: enough for every screen of a match.</summary>
sealed class InventedRoom : Component
{
    static readonly Slot<InventedRoom> Open = new();

    /// <summary>
    /// The first person is the local player, whose client goes to RelayNetwork. The rest match the
    /// list of other clients by position, one place further on. Anna has 21 kills, 4 assists, 9
    /// deaths, a score of 1860, 3 stars, a ping of 31, 3450 in money, 86 health and badge 102.
    /// </summary>
    static readonly Person[] People =
    [
        new("Anna", Team.Ct, "fox", 21, 4, 9, 1860, 3, 31, 3450, 86, 102),
        new("Clara", Team.Ct, "owl", 17, 6, 11, 1540, 2, 44, 5200, 100, 101),
        new("Greta", Team.Ct, null, 9, 8, 12, 980, 0, 52, 2750, 62, 100),
        new("David", Team.Ct, null, 12, 3, 13, 1105, 1, 28, 1900, 18, 0),
        new("Marlow", Team.Ct, null, 7, 2, 14, 640, 1, 38, 900, 0, 0),
        new("Felix", Team.Tr, "tiger", 19, 3, 10, 1700, 2, 33, 0, 100, 107),
        new("Emma", Team.Tr, null, 14, 7, 12, 1325, 2, 47, 0, 100, 0),
        new("Henry", Team.Tr, null, 13, 2, 13, 1150, 0, 61, 0, 100, 106),
        new("Boris", Team.Tr, null, 8, 4, 14, 790, 1, 29, 0, 0, 0),
        new("Vesna", Team.Tr, null, 6, 5, 15, 610, 0, 40, 0, 0, 105),
    ];

    readonly List<RelayClient> others = [];
    MemoryRelay relay = null!;
    /// <summary>
    /// Null when nobody waits, and then Update leaves LeadIn out.
    /// </summary>
    Action? ready;

    public static RelayPlayer PlayerNamed(string name) => RelayNetwork.Client.Room!.Players.First(player => player.NickName == name);

    /// <summary>Calls back when everybody is in the room. It is opened once for a world.</summary>
    public static void WhenReady(Action ready)
    {
        if (Open.Value == null)
        {
            var place = new SceneObject("Invented room");
            place.SurviveSceneChange();
            Open.Value = place.Add(new InventedRoom());
        }

        // Replaces a callback that still waits. Even when the room is full already, the call comes
        // from an Update and not from here.
        Open.Value.ready = ready;
    }

    public override void OnCreated()
    {
        relay = new MemoryRelay(new RelayServerOptions(), World.Clock, seed: 1, new LineQuality(0, 0, 0), World.Log);
        var own = new RelayClient(relay.CreateLine(), World.Clock, World.Log) { UserId = People[0].Name };
        RelayNetwork.Install(own);
        // Only starts the connection. Enter joins the room in a later frame, once the client is
        // connected.
        own.Connect("memory", 0, "gallery", "1");
        foreach (Person person in People.Skip(1))
        {
            var client = new RelayClient(relay.CreateLine(), World.Clock, World.Log) { UserId = person.Name };
            client.Connect("memory", 0, "gallery", "1");
            others.Add(client);
        }
    }

    public override void Update(float seconds)
    {
        // Receiving comes first, so that LeadIn sees the newest state. What it asks of these
        // clients is sent below, before the relay's step in the same frame.
        foreach (RelayClient client in others)
            client.Receive();
        if (ready != null)
            LeadIn();
        foreach (RelayClient client in others)
            client.Send();
        relay.Step();
    }

    public override void OnDestroyed()
    {
        foreach (RelayClient client in others)
            client.Dispose();
    }

    /// <summary>
    /// Runs again each frame until everybody is there, so all before the early return must bear
    /// being repeated.
    /// </summary>
    void LeadIn()
    {
        RelayClient own = RelayNetwork.Client;
        Enter(own, People[0]);
        // The others wait until the local player is in, so it is the local player who opens the
        // room.
        for (int i = 0; i < others.Count && own.InRoom; i++)
            Enter(others[i], People[i + 1]);
        // Asks the local client's view of the room: all ten must be listed there, and their teams
        // must have arrived.
        if (!own.InRoom || own.Room!.Players.Count < People.Length || own.Room.Players.Any(static player => !player.HasTeam()))
            return;
        if (RelayNetwork.Pool == null)
            InventedChat.Begin();
        foreach (Person person in People)
        {
            PlayerNamed(person.Name).SetHealth(person.Health);
            for (int i = 0; i < person.Stars; i++)
                PlayerNamed(person.Name).AddMvp();
        }

        if (!AvatarSupport.IsCreated)
            AvatarSupport.Instance.Initialize(People.Length);
        PlayerManager.Instance.Wardrobe ??= new Wardrobe(Assets.Load<PlayerCharacters>("data/characters/ct.json"), Assets.Load<PlayerCharacters>("data/characters/tr.json"));
        // The field is cleared before the call, so that a callback can ask for WhenReady again
        // without its request being lost.
        Action call = ready!;
        ready = null;
        call();
    }

    static void Enter(RelayClient client, Person person)
    {
        // One client passes here twice: connected but without a room, it joins; in the room but
        // without a team, it sets its properties. The team is among these, so having one ends the
        // work. In between, neither case holds and the frame is let pass.
        if (client.InRoom && client.LocalPlayer.GetTeam() == Team.None)
        {
            client.LocalPlayer.SetCustomProperties(person.ToTable());
        }
        else if (client.IsConnected && client.Room == null)
        {
            client.PlayerName = person.Name;
            client.JoinOrCreateRoom("gallery", new RoomOptions { MaxPlayers = (byte)People.Length }, TypedLobby.Default);
        }
    }

    sealed record Person(
        string Name, Team Side, string? Face, int Kills, int Assists, int Deaths, int Score, int Stars, int Ping, int Money, int Health, int Badge)
    {
        public PropertyTable ToTable()
        {
            // Health and stars are left out, as LeadIn sets them later. The user id is worked out
            // from the ping: Anna's 31 gives 10,000,417 + 41,447 = 10,041,864. Two people with the
            // same ping would share an id.
            var table = new PropertyTable
            {
                [PlayerProperties.TeamKey] = (byte)Side,
                [PlayerProperties.KillsKey] = Kills,
                [PlayerProperties.AssistsKey] = Assists,
                [PlayerProperties.DeathsKey] = Deaths,
                [PlayerProperties.ScoreKey] = Score,
                [PlayerProperties.PingKey] = Ping,
                [PlayerProperties.MoneyKey] = Money,
                [PlayerProperties.BadgeIdKey] = Badge,
                [PlayerProperties.UserIdKey] = $"{10_000_417 + (Ping * 1_337)}",
            };
            // Without a face the key is left out altogether, not set to null.
            if (Face != null)
                table[PlayerProperties.AvatarKey] = Assets.Load<Picture>($"data/backend/avatars/{Face}.png").Resized(96, 96).ToJpeg();
            return table;
        }
    }
}
