/*
 * Pins the bytes exchanged with the server, so that a change to writer and reader alike, which
 * would still agree with itself, fails here. Values sends single parameters through the writer and
 * reader that ValueConverterFactory gives for a type, Records covers the field numbers of whole
 * messages, and the envelope test covers framing. Hex turns the spaced text into bytes for all of
 * them.
 */
using Google.Protobuf;
using Quorvane.RpcSupport;
using Quorvane.RpcSupport.Protobuf;
using Quorvane.Vorn.Protobuf;
using Xunit;

namespace Quorvane.Services.Tests.Rpc;

/// <summary>Bytes written by hand on one side, the classes on the other.</summary>
public sealed class WireFormatTests
{
    /// <summary>
    /// Each row is one BinaryValue. A protobuf tag is the field number times 8 plus the wire type:
    /// 08 is field 1, the null flag; 12 is field 2, one element of an enum or message array; 1A is
    /// field 3, the content of anything else. So 5 becomes 1A 02 08 05: two bytes, in which field 1
    /// is 5. Defaults are left out, so 0, "" and empty arrays travel as no bytes and only 08 01
    /// means null. A negative int takes ten bytes, as its sign is extended to 64 bits.
    /// </summary>
    public static TheoryData<Type, object?, string> Values => new()
    {
        { typeof(int), 5, "1A 02 08 05" },
        { typeof(int), 0, "" },
        { typeof(int), -1, "1A 0B 08 FF FF FF FF FF FF FF FF FF 01" },
        { typeof(int?), null, "08 01" },
        { typeof(int?), 5, "1A 02 08 05" },
        { typeof(long), 300L, "1A 03 08 AC 02" },
        { typeof(bool), true, "1A 02 08 01" },
        { typeof(float), 1.5f, "1A 05 0D 00 00 C0 3F" },
        { typeof(double), 1.5, "1A 09 09 00 00 00 00 00 00 F8 3F" },
        { typeof(string), "abc", "1A 05 0A 03 61 62 63" },
        { typeof(string), "", "" },
        { typeof(string), null, "08 01" },
        { typeof(byte), (byte)0, "1A 03 0A 01 00" },
        { typeof(byte[]), new byte[] { 1, 2 }, "1A 04 0A 02 01 02" },
        { typeof(byte[]), Array.Empty<byte>(), "" },
        { typeof(int[]), new[] { 1, 2 }, "1A 04 0A 02 01 02" },
        { typeof(string[]), new[] { "a", "" }, "1A 05 0A 01 61 0A 00" },
        { typeof(bool[]), new[] { true, false }, "1A 04 0A 02 01 00" },
        { typeof(RelationshipStatus), RelationshipStatus.Friend, "1A 02 08 03" },
        { typeof(RelationshipStatus), (RelationshipStatus)77, "1A 02 08 4D" },
        { typeof(RelationshipStatus[]), new[] { RelationshipStatus.None, RelationshipStatus.RequestRecipient }, "12 00 12 02 08 02" },
        { typeof(ItemQuantity), new ItemQuantity { Id = 1, Amount = 2 }, "1A 04 08 01 10 02" },
        { typeof(ItemQuantity[]), new[] { new ItemQuantity { Id = 1 }, new ItemQuantity(), new ItemQuantity { Amount = 3 } }, "12 02 08 01 12 00 12 02 10 03" },
        { typeof(ItemQuantity[]), Array.Empty<ItemQuantity>(), "" },
    };

    [Theory]
    [MemberData(nameof(Values), DisableDiscoveryEnumeration = true)]
    public void A_value_travels_in_the_agreed_bytes_and_comes_back(Type type, object? value, string hex)
    {
        byte[] bytes = ValueConverterFactory.CreateWriter(type).WriteValue(value).ToByteArray();

        Assert.Equal(Hex(hex), bytes);
        // Reads back the bytes just compared with the hex, so writer and reader can't share a
        // mistake.
        Assert.Equal(value, ValueConverterFactory.CreateReader(type).ReadValue(BinaryValue.Parser.ParseFrom(bytes)));
    }

    [Theory]
    [InlineData(typeof(int), "08 01")]             // a null that would turn into 0
    [InlineData(typeof(byte), "")]                 // a byte without its byte
    [InlineData(typeof(string), "1A 02 0A 05")]    // longer than what follows
    [InlineData(typeof(Player[]), "12 01 0A")]
    public void A_value_that_does_not_fit_its_type_is_refused(Type type, string hex)
    {
        ResultReader reader = ValueConverterFactory.CreateReader(type);
        // This parse must succeed, as it stands outside Record.Exception; the damage lies one
        // level deeper. In 12 01 0A the array element is a single byte, a tag for field 1 without
        // the length that has to follow.
        var value = BinaryValue.Parser.ParseFrom(Hex(hex));

        System.Exception? error = Record.Exception(() => reader.ReadValue(value));

        // Either type will do: the reader's own check may notice the fault, or the protobuf
        // library while parsing the content.
        Assert.True(error is InvalidDataException or InvalidProtocolBufferException, $"{error}");
    }

    [Fact]
    public void Envelopes_have_the_agreed_bytes()
    {
        var request = new RpcRequest { Id = "r", Service = "S", Method = "m", Params = { ValueConverterFactory.CreateWriter(typeof(int)).WriteValue(5) } };
        // The first four bytes are the body's length, high byte first: 0F is 15, made of three
        // bytes each for id, service and method and six for the parameter.
        Assert.Equal(Hex("00 00 00 0F 0A 01 72 12 01 53 1A 01 6D 22 04 1A 02 08 05"), Frames.Encode(request).ToArray());
        // Read as a protobuf tag, the byte 01 would mean field number 0, which isn't allowed, so a
        // heartbeat can't be taken for a message.
        Assert.Equal(Hex("00 00 00 01 01"), Frames.Heartbeat.ToArray());

        var pushed = new ServerMessage { Event = new EventResponse { Listener = "L", Event = "e", Params = { new BinaryValue { IsNull = true } } } };
        // Compared without the length prefix. 12 0A opens field 2 with ten bytes: three for the
        // listener, three for the event and four for the null parameter.
        Assert.Equal(Hex("12 0A 0A 01 4C 12 01 65 1A 02 08 01"), pushed.ToByteArray());
    }

    public static TheoryData<IMessage, string> Records => new()
    {
        {
            new Player
            {
                // In the bytes, 32 18 opens Status, which is 24 bytes long and ends with 18 03,
                // the online status. The final 38 02 is thus the player's own field 7, ExtraLong.
                Id = "a", Uid = "b", Name = "c", AvatarId = "d", ExtraInt = 1, ExtraLong = 2,
                Status = new PlayerStatus
                {
                    OnlineStatus = OnlineStatus.StateAway,
                    PlayInGame = new PlayInGame { GameCode = "g", GameVersion = "v", LobbyId = "l", MatchRoom = new RelayGame { Region = "r", RoomName = "n", GameVersion = "v" } },
                },
            },
            "0A 01 61 12 01 62 1A 01 63 22 01 64 28 01 32 18 12 14 0A 01 67 12 01 76 1A 01 6C 22 09 0A 01 72 12 01 6E 1A 01 76 18 03 38 02"
        },
        {
            new Lobby
            {
                // The entry "k" with an empty text travels as its key alone, 3A 03 0A 01 6B.
                // Invited and MatchRoom hold empty messages yet still take a tag and a zero
                // length, 4A 00 and 5A 00, which keeps "there but empty" apart from "not there".
                Id = "i", OwnerId = "o", Name = "n", Type = LobbyType.Public, Joinable = true, MaxMembers = 5, Data = { ["k"] = "" },
                Members = { new PlayerFriend { RelationshipStatus = RelationshipStatus.Friend, ExtraLong = 1 } }, Invited = { new PlayerFriend() },
                GameServer = new GameServer { ExtraInt = 1 }, MatchRoom = new RelayGame(),
            },
            "0A 01 69 12 01 6F 1A 01 6E 20 02 28 01 30 05 3A 03 0A 01 6B 42 04 10 03 18 01 4A 00 52 02 18 01 5A 00"
        },
        {
            new LobbyFilter { Name = "n", IntValue = 1, FloatValue = 1.5f, StringValue = "s", Comparison = Comparison.NotEqual },
            "0A 01 6E 10 01 1D 00 00 C0 3F 22 01 73 28 05"
        },
        { new LobbyInvite { LobbyId = "l", Inviter = new PlayerFriend(), Time = 1 }, "0A 01 6C 12 00 18 01" },
        { new ChatUser { Friend = new PlayerFriend(), Group = new Group { Id = "g", Members = { new Player() } }, LastMessage = "m", LastMessageTime = 1, UnreadCount = 2 }, "0A 00 12 05 0A 01 67 22 00 1A 01 6D 20 01 28 02" },
        { new FriendChatMessage { SenderId = "s", Text = "t", Time = 1, ExtraFlag = true }, "0A 01 73 12 01 74 18 01 20 01" },
        { new ClanMember { Player = new Player(), ExtraFlag = true, Role = new ClanRole { Name = "r", ExtraInt = 1, Permissions = { ClanPermission.AcceptMember, ClanPermission.JoinClanBattle } } }, "0A 00 10 01 1A 09 0A 01 72 10 01 1A 02 01 08" },
        { new InventoryItem { Id = 1, DefinitionId = 2, Quantity = 3, Flags = 4, Extra = 5 }, "08 01 10 02 18 03 20 04 28 05" },
        { new InventoryItemDefinition { Id = 1, Name = "n", Properties = { ["k"] = "v" }, BuyPrices = { new ItemQuantity { Id = 1 } }, SellPrices = { new ItemQuantity { Amount = 2 } } }, "08 01 12 01 6E 1A 06 0A 01 6B 12 01 76 22 02 08 01 2A 02 10 02" },
        { new PlayerInventory { Quantities = { new ItemQuantity() }, Items = { new InventoryItem() } }, "0A 00 12 00" },
        { new InventoryItemFlags { Flags = { [1] = 2 } }, "0A 04 08 01 10 02" },
        { new InventoryValueList { Key = 1, Value = 1.5f, Entries = { 1, 2, 3 } }, "08 01 15 00 00 C0 3F 1A 03 01 02 03" },
        { new Stat { Name = "n", IntValue = 1, FloatValue = 1.5f, Window = 1.5f, Type = StatType.Avgrate }, "0A 01 6E 10 01 1D 00 00 C0 3F 25 00 00 C0 3F 28 02" },
        { new Achievement { Name = "n", DisplayName = "d", ExtraText = "t", ExtraNumber = 1, Achieved = true, ExtraData = ByteString.CopyFrom(7), ExtraFlag = true }, "0A 01 6E 12 01 64 1A 01 74 20 01 28 01 32 01 07 38 01" },
        { new UserEvent { EventName = "n", Detail = "d", Value = 1, Flag = true }, "0A 01 6E 12 01 64 18 01 20 01" },
        { new StorageFile { Name = "n", Content = ByteString.CopyFrom(7) }, "0A 01 6E 12 01 07" },
        { new GameSetting { Key = "k", Value = "v" }, "0A 01 6B 12 01 76" },
    };

    [Theory]
    [MemberData(nameof(Records), DisableDiscoveryEnumeration = true)]
    public void Records_have_the_agreed_field_numbers(IMessage message, string hex)
    {
        Assert.Equal(Hex(hex), message.ToByteArray());
        // The theory knows only IMessage, so the parser comes from the message's own descriptor.
        Assert.Equal(message, message.Descriptor.Parser.ParseFrom(Hex(hex)));
    }

    [Fact]
    public void Floats_in_messages_compare_by_value()
    {
        var negativeZero = new Stat { FloatValue = -0f };
        // Minus zero equals zero by value, so this holds whether or not the sign survives the
        // trip.
        Assert.Equal(negativeZero, Stat.Parser.ParseFrom(negativeZero.ToByteArray()));

        var notANumber = new Stat { FloatValue = float.NaN };
        // NaN is unequal to itself, so a message holding it doesn't even equal its own clone.
        Assert.False(notANumber.Equals(notANumber.Clone()));
    }

    /// <summary>
    /// FromHexString refuses spaces, hence the Replace. An empty text gives an empty array, which
    /// the rows for default values need.
    /// </summary>
    static byte[] Hex(string text) => Convert.FromHexString(text.Replace(" ", "", StringComparison.Ordinal));
}
