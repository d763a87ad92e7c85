using System.Collections.Concurrent;
using System.Net.Http.Json;
using System.Text.Json.Nodes;
using System.Threading.Channels;
using Veyra.Protocol;
using Veyra.Server;

namespace ServerTests;

/// <summary>
/// A client without a game. On a server that a test steps, <see cref="Tell"/> returns after the server has received the message, and the
/// methods that wait make the server step.
/// </summary>
sealed class Player : IConnectionOwner, IDisposable
{
    static readonly HttpClient http = new();

    readonly ConcurrentDictionary<ulong, TaskCompletionSource<(MessageKind, byte[])>> requests = new();
    readonly Channel<FrameDataUpdate> frames = Channel.CreateUnbounded<FrameDataUpdate>();
    readonly Channel<PushSystemMessageProto> announcements = Channel.CreateUnbounded<PushSystemMessageProto>();
    readonly ConcurrentDictionary<(byte, ushort), int> pushes = new();
    readonly ConcurrentDictionary<(byte, ushort), Channel<byte[]>> heard = new();
    readonly Channel<EnterSceneRes> scenes = Channel.CreateUnbounded<EnterSceneRes>();
    readonly TaskCompletionSource<string> closed = new();
    Connection connection = null!;
    GameServer? stepped;
    ulong lastRequest;

    public ulong Account { get; private set; }

    public string Token { get; private set; } = "";

    public string AccessToken { get; private set; } = "";

    public Task<string> Closed => closed.Task.WaitAsync(TimeSpan.FromSeconds(60));

    public static Task<JsonNode> Post(GameServer server, string path, object body) => Post(server.WebAddress, path, body);

    public static async Task<Player> Login(GameServer server, string name, string? address = null)
    {
        var player = await Login(server.WebAddress, name, address);
        player.stepped = server.Runs ? null : server;
        return player;
    }

    public static async Task<JsonNode> Post(string web, string path, object body) =>
        (await (await http.PostAsJsonAsync(web + path, body)).Content.ReadFromJsonAsync<JsonNode>())!;

    /// <summary>Logs in with the key that belongs to this name.</summary>
    public static async Task<Player> Login(string web, string name, string? address = null)
    {
        var answer = await Post(web, "/taptap_login", new { kid = name, mac_key = $"key of {name}", unionid = name });
        Assert.Equal(0, (int)answer["code"]!);
        return await Connect(answer, address);
    }

    public static async Task<Player> Connect(JsonNode answer, string? address = null)
    {
        var player = new Player
            { Account = (ulong)answer["user_id"]!, Token = (string)answer["token"]!, AccessToken = (string)answer["access_token"]! };
        await player.Open(address ?? (string)answer["addr"]!);
        Assert.True((await player.Ask(GatewayCmd.AuthenticateUser,
            new AuthenticateUserReq { UserId = player.Account, Token = player.Token })).IsLogin);
        return player;
    }

    /// <summary>Opens a connection that hasn't logged in. <paramref name="first"/> is the number of its first request.</summary>
    public static async Task<Player> Arrive(string address, ulong first)
    {
        var player = new Player { lastRequest = first - 1 };
        await player.Open(address);
        return player;
    }

    /// <summary>Returns false if the server refuses.</summary>
    public async Task<bool> TryAuthenticate(ulong account, string token)
    {
        var asked = AskRaw(GatewayCmd.AuthenticateUser, new AuthenticateUserReq { UserId = account, Token = token });
        return await Task.WhenAny(asked, Closed) == asked && (await asked).Kind == MessageKind.Reply;
    }

    public async Task Open(string address)
    {
        connection = await Dialer.Connect(address, new KnownServers(Path.GetTempFileName()), this);
        connection.Start();
    }

    /// <summary>Creates a role and returns its id, or 0 if the server refuses with the expected result.</summary>
    public async Task<ulong> Create(string name, int result = 0)
    {
        var made = await Ask(LogicCmd.AvatarEdit,
            new AvatarEditReq { EditType = EditAvatarType.Create, Avatar = new Avatar { Name = name, Gender = 2 } });
        Assert.Equal(result, made.Result);
        return made.Avatar?.AvatarId ?? 0;
    }

    public async Task<EnterSceneRes> EnterCity(ulong role)
    {
        await Ask(GatewayCmd.EnterGame, new EnterGameReq { RoleId = role });
        var scene = await Ask(LogicCmd.ReturnNowScene, new ReturnNowSceneReq());
        await Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        return scene;
    }

    public async Task<TReply> Ask<TRequest, TReply>(Request<TRequest, TReply> what, TRequest request) where TRequest : PbObj
        where TReply : PbObj, new()
    {
        var (kind, body) = await AskRaw(what, request);
        Assert.True(kind == MessageKind.Reply, $"{what} was refused: {System.Text.Encoding.UTF8.GetString(body)}");
        var reply = new TReply();
        Assert.Equal(0, reply.Unmarshal(body, 0, body.Length));
        return reply;
    }

    public async Task<(MessageKind Kind, byte[] Body)> AskRaw<T>(Command<T> what, T request) where T : PbObj
    {
        return await Request(what, request).WaitAsync(TimeSpan.FromSeconds(60));
    }

    /// <summary>Sends a request and returns the reason why the server refuses it.</summary>
    public async Task<Refusal> Refused<T>(Command<T> what, T request) where T : PbObj =>
        await AskRaw(what, request) is { Kind: MessageKind.Error, Body: var body } ? (Refusal)body[1] : Refusal.None;

    Task<(MessageKind Kind, byte[] Body)> Request<T>(Command<T> what, T request) where T : PbObj
    {
        var id = ++lastRequest;
        // The waiting test must not continue on the thread that receives.
        var answer = requests[id] = new(TaskCreationOptions.RunContinuationsAsynchronously);
        connection.Send(MessageKind.Request, (byte)what.Module, what.Number, id, request.Marshal());
        return answer.Task;
    }

    /// <summary>Sends a request. Its answer arrives after all messages that either side has sent before.</summary>
    public Task Ping() => Request(GatewayCmd.PingToGateway, new Ping());

    public void Tell<T>(Command<T> what, T message) where T : PbObj
    {
        connection.Send(MessageKind.Push, (byte)what.Module, what.Number, 0, message.Marshal());
        if (stepped != null)
            Assert.True(Ping().Wait(TimeSpan.FromSeconds(60)));
    }

    public void Walk(Vector3 to) =>
        Tell(SceneCmd.MoveReq,
            new MoveReq { MoveInfo = new TransformSnapShot { Position = new() { X = to.X, Y = to.Y, Z = to.Z }, Rotate = new() } });

    /// <summary>Returns the next frame that matches the condition.</summary>
    public async Task<FrameDataUpdate> Wait(Func<FrameDataUpdate, bool> wanted)
    {
        using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(60));
        while (true)
            if (await Read(frames, limit.Token) is var frame && wanted(frame))
                return frame;
    }

    /// <summary>Returns how many messages of this kind the server has sent.</summary>
    public int Count<T>(Command<T> what) where T : PbObj => pushes.GetValueOrDefault(((byte)what.Module, what.Number));

    /// <summary>Returns the next message of this kind that hasn't been returned yet.</summary>
    public async Task<T> Next<T>(Command<T> what) where T : PbObj, new()
    {
        using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(60));
        var body = await Read(HeardOf(((byte)what.Module, what.Number)), limit.Token);
        var message = new T();
        Assert.Equal(0, message.Unmarshal(body, 0, body.Length));
        return message;
    }

    /// <summary>Returns the next announcement of the server, or the message with which it closes the connection.</summary>
    public async Task<(PushSystemMessageType, string?)> Hear() =>
        await Read(announcements, new CancellationTokenSource(60_000).Token) is var news
        ? (news.MessageType, news.MessageContent) : default;

    /// <summary>Returns the next scene that the server sends the player to.</summary>
    public async Task<EnterSceneRes> HearWhereTo() => await Read(scenes, new CancellationTokenSource(60_000).Token);

    /// <summary>Closes the connection. On a server that a test steps, waits until the player has left the city.</summary>
    public void Dispose()
    {
        connection.Close("the player leaves");
        if (stepped != null)
            SpinWait.SpinUntil(() => !stepped.Online.ContainsKey(Account), 10_000);
    }

    async Task<T> Read<T>(Channel<T> channel, CancellationToken limit)
    {
        while (stepped != null && !channel.Reader.TryPeek(out _))
        {
            await stepped.Settle();
            // The server sends no more answers to a player who must leave, only the data that he waits for.
            await Task.WhenAny(Ping(), channel.Reader.WaitToReadAsync(limit).AsTask());
            limit.ThrowIfCancellationRequested();
            if (!channel.Reader.TryPeek(out _))
                stepped.Step();
        }
        return await channel.Reader.ReadAsync(limit);
    }

    void IConnectionOwner.Received(Connection from, in MessageHeader header, ReadOnlySpan<byte> body)
    {
        if (header.CallbackId != 0 && requests.TryRemove(header.CallbackId, out var answer))
            answer.SetResult((header.Kind, body.ToArray()));
        else if (SceneCmd.UpdateFrameChange.Is(header) || SceneCmd.UpdateFrameAll.Is(header))
        {
            var frame = new FrameDataUpdate();
            frame.Unmarshal(body.ToArray(), 0, body.Length);
            frames.Writer.TryWrite(frame);
        }
        else if (LogicCmd.SwitchSceneNtf.Is(header))
        {
            var scene = new EnterSceneRes();
            scene.Unmarshal(body.ToArray(), 0, body.Length);
            scenes.Writer.TryWrite(scene);
        }
        else if (GatewayCmd.PushSystemMessage.Is(header))
        {
            var news = new PushSystemMessageProto();
            news.Unmarshal(body.ToArray(), 0, body.Length);
            announcements.Writer.TryWrite(news);
        }
        else
        {
            pushes.AddOrUpdate((header.Module, header.Command), 1, static (_, count) => count + 1);
            HeardOf((header.Module, header.Command)).Writer.TryWrite(body.ToArray());
        }
    }

    Channel<byte[]> HeardOf((byte, ushort) what) => heard.GetOrAdd(what, static _ => Channel.CreateUnbounded<byte[]>());

    void IConnectionOwner.Closed(Connection from, string reason) => closed.TrySetResult(reason);
}
