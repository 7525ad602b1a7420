using System.Text.Json;
using Quenvar.Lirra.Server;

namespace Quenvar.Tests;

/// <summary>A player's chat connection to a <see cref="TestServer"/>, bound and in the room of the player's clan.</summary>
sealed class TestChat
{
    readonly LocalServer server;
    readonly Caller caller;
    readonly List<ChatEvent> records = [];

    public TestChat(TestServer server, TestPlayer player) : this(server.Server, player) { }

    public TestChat(LocalServer server, TestPlayer player)
    {
        this.server = server;
        caller = new(line => records.Add(ChatEvent.TryRead(JsonElement.Parse(line).GetProperty("message").GetRawText())!));
        Room = player.Data.User.ClanID;
        Assert.True(Send(new ChatBindRequest(player.ID, player.Secret)) && Send(new ChatJoinRoomRequest(Room)));
    }

    public string Room { get; }

    /// <summary>False when the command is refused.</summary>
    public bool Send(ChatRequest request)
    {
        try
        {
            server.Run(() => server.Features.Get<ChatRooms>().Execute(request.Serialize(new()), caller));
            return true;
        }
        catch (Refused)
        {
            return false;
        }
    }

    public bool Say(string text) => Send(new ChatSayRequest(Room, new() { UserMessage = text }));
    public void Drop() => server.SignOut(caller);

    /// <summary>The records of one class since the last call.</summary>
    public T[] Take<T>() where T : ChatEvent
    {
        T[] taken = [.. records.OfType<T>()];
        records.RemoveAll(record => record is T);
        return taken;
    }
}
