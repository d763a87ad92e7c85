using System.Collections.Concurrent;
using System.Net.Http.Json;
using System.Text.Json.Nodes;
using System.Threading.Channels;
using Veyra.NetModule;
using Veyra.Server;

namespace ServerTests;

/// A client without a game around it.
sealed class Player : IConnectionOwner, IDisposable
{
    static readonly HttpClient http = new();

    readonly ConcurrentDictionary<ulong, TaskCompletionSource<(MessageKind, byte[])>> requests = new();
    readonly Channel<FrameDataUpdate> frames = Channel.CreateUnbounded<FrameDataUpdate>();
    readonly Channel<PushSystemMessageProto> announcements = Channel.CreateUnbounded<PushSystemMessageProto>();
    readonly TaskCompletionSource<string> closed = new();
    Connection connection = null!;
    ulong lastRequest;

    public ulong Account { get; private set; }

    public string Token { get; private set; } = "";

    public string AccessToken { get; private set; } = "";

    public Task<string> Closed => closed.Task.WaitAsync(TimeSpan.FromSeconds(60));

    public static async Task<JsonNode> Post(GameServer server, string path, object body) =>
        (await (await http.PostAsJsonAsync(server.WebAddress + path, body)).Content.ReadFromJsonAsync<JsonNode>())!;

    /// With the key that the store gives to this name.
    public static async Task<Player> Login(GameServer server, string name, string? address = null)
    {
        var answer = await Post(server, "/taptap_login", new { kid = name, mac_key = $"key of {name}", unionid = name });
        Assert.Equal(0, (int)answer["code"]!);
        return await Connect(answer, address);
    }

    public static async Task<Player> Connect(JsonNode answer, string? address = null)
    {
        var player = new Player { Account = (ulong)answer["user_id"]!, Token = (string)answer["token"]!, AccessToken = (string)answer["access_token"]! };
        await player.Open(address ?? (string)answer["addr"]!);
        Assert.True((await player.Ask<GatewayLoginRes>(ModuleCmd.Gateway, 1, new AuthenticateUserReq { UserId = player.Account, Token = player.Token })).IsLogin);
        return player;
    }

    public async Task Open(string address)
    {
        connection = await Dialer.Connect(address, new KnownServers(Path.GetTempFileName()), this);
        connection.Start();
    }

    /// The number of the new role; 0 when the name was refused with this result.
    public async Task<ulong> Create(string name, int result = 0)
    {
        var made = await Ask<AvatarEditRes>(ModuleCmd.Logic, 2, new AvatarEditReq { EditType = EditAvatarType.Create, Avatar = new Avatar { Name = name, Gender = 2 } });
        Assert.Equal(result, made.Result);
        return made.Avatar?.AvatarId ?? 0;
    }

    public async Task<EnterSceneRes> EnterCity(ulong role)
    {
        await Ask<UserLogicData>(ModuleCmd.Gateway, 50, new EnterGameReq { RoleId = role });
        var scene = await Ask<EnterSceneRes>(ModuleCmd.Logic, 201, new ReturnNowSceneReq());
        await Ask<LoadingFinishRes>(ModuleCmd.Scene, 103, new LoadingFinishReq());
        return scene;
    }

    public async Task<T> Ask<T>(ModuleCmd module, ushort command, PbObj request) where T : PbObj, new()
    {
        var (kind, body) = await AskRaw(module, command, request);
        Assert.Equal(MessageKind.Reply, kind);
        var reply = new T();
        Assert.Equal(0, reply.Unmarshal(body, 0, body.Length));
        return reply;
    }

    public async Task<(MessageKind Kind, byte[] Body)> AskRaw(ModuleCmd module, ushort command, PbObj request)
    {
        var id = ++lastRequest;
        var answer = requests[id] = new();
        connection.Send(MessageKind.Request, (byte)module, command, id, request.Marshal());
        return await answer.Task.WaitAsync(TimeSpan.FromSeconds(60));
    }

    public void Tell(ModuleCmd module, ushort command, PbObj message) => connection.Send(MessageKind.Push, (byte)module, command, 0, message.Marshal());

    public void Walk(Vector3 to) => Tell(ModuleCmd.Scene, 1001, new MoveReq { MoveInfo = new TransformSnapShot { Position = new() { X = to.X, Y = to.Y, Z = to.Z }, Rotate = new() } });

    /// The next frame that tells something of this kind.
    public async Task<FrameDataUpdate> Wait(Func<FrameDataUpdate, bool> wanted)
    {
        using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(60));
        while (true)
            if (await frames.Reader.ReadAsync(limit.Token) is var frame && wanted(frame))
                return frame;
    }

    /// What the server says to everybody, or last of all to him.
    public async Task<(PushSystemMessageType, string?)> Hear() =>
        await announcements.Reader.ReadAsync(new CancellationTokenSource(60_000).Token) is var news ? (news.MessageType, news.MessageContent) : default;

    public void Dispose() => connection.Close("the player leaves");

    void IConnectionOwner.Received(Connection from, in MessageHeader header, ReadOnlySpan<byte> body)
    {
        if (header.CallbackId != 0 && requests.TryRemove(header.CallbackId, out var answer))
            answer.SetResult((header.Kind, body.ToArray()));
        else if (header is { Module: (byte)ModuleCmd.Scene, Command: 1012 or 1013 })
        {
            var frame = new FrameDataUpdate();
            frame.Unmarshal(body.ToArray(), 0, body.Length);
            frames.Writer.TryWrite(frame);
        }
        else if (header is { Module: (byte)ModuleCmd.Gateway, Command: 52 })
        {
            var news = new PushSystemMessageProto();
            news.Unmarshal(body.ToArray(), 0, body.Length);
            announcements.Writer.TryWrite(news);
        }
    }

    void IConnectionOwner.Closed(Connection from, string reason) => closed.TrySetResult(reason);
}
