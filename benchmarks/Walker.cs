using System.Diagnostics;
using System.Net.Http.Json;
using System.Text.Json.Nodes;
using Veyra.NetModule;

/// A client without a game that walks in a circle and notes when its frames come.
sealed class Walker(int number) : IConnectionOwner
{
    const double FrameLength = 1000 / 30d;

    static readonly HttpClient http = new();

    readonly List<double> offsets = new(10_000);
    readonly FrameDataUpdate frame = new();
    readonly MoveReq move = new() { MoveInfo = new TransformSnapShot { Position = new(), Rotate = new() } };
    readonly SemaphoreSlim answered = new(0);
    Vector3 center = new();
    Connection connection = null!;
    PbObj? answer;
    ulong lastRequest;

    /// Bytes on the receiving thread, and the messages they were for.
    public (long Bytes, long Messages) Allocated { get; private set; }

    public int SeenPlayers { get; private set; }

    /// How far each frame was from its time, in milliseconds.
    public IEnumerable<double> Errors()
    {
        lock (offsets)
        {
            var middle = offsets.Order().ElementAt(offsets.Count / 2);
            return offsets.Select(offset => Math.Abs(offset - middle)).ToArray();
        }
    }

    /// What came until now doesn't count.
    public void Forget()
    {
        lock (offsets)
            offsets.Clear();
        Allocated = default;
    }

    public async Task Enter(string web)
    {
        var login = (await (await http.PostAsJsonAsync(web + "/taptap_login", new { kid = "k", mac_key = "m", unionid = $"walker {number}" })).Content.ReadFromJsonAsync<JsonNode>())!;
        connection = await Dialer.Connect((string)login["addr"]!, new KnownServers(Path.GetTempFileName()), this);
        connection.Start();
        await Ask<GatewayLoginRes>(5, 1, new AuthenticateUserReq { UserId = (ulong)login["user_id"]!, Token = (string)login["token"]! });
        var made = await Ask<AvatarEditRes>(3, 2, new AvatarEditReq { Avatar = new Avatar { Name = $"Walker {number}", Gender = 1 } });
        await Ask<UserLogicData>(5, 50, new EnterGameReq { RoleId = made.Avatar!.AvatarId });
        var scene = await Ask<EnterSceneRes>(3, 202, new EnterCityReq());
        center.CloneFrom(scene.SelfInfo!.Transform!.Position);
        await Ask<LoadingFinishRes>(2, 103, new LoadingFinishReq());
    }

    /// As a client does in each frame in which he moves.
    public void Step(double time)
    {
        var (sin, cos) = Math.SinCos(time + number);
        var position = move.MoveInfo!.Position!;
        (position.X, position.Y, position.Z) = (center.X + 5 * (float)sin, center.Y, center.Z + 5 * (float)cos);
        (move.MoveInfo.Rotate!.Y, move.MoveStamp) = ((float)(time * 57 % 360), DateTimeOffset.UtcNow.ToUnixTimeMilliseconds());
        var buffer = move.GetBuffer();
        connection.Send(MessageKind.Push, 2, 1001, 0, buffer.AsSpan(0, move.MarshalTo(buffer, 0)));
    }

    public async Task<T> Ask<T>(byte module, ushort command, PbObj question) where T : PbObj, new()
    {
        var reply = new T();
        answer = reply;
        connection.Send(MessageKind.Request, module, command, ++lastRequest, question.Marshal());
        await answered.WaitAsync();
        return reply;
    }

    unsafe void IConnectionOwner.Received(Connection from, in MessageHeader header, ReadOnlySpan<byte> body)
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        var message = header.Kind == MessageKind.Push ? frame : answer!;
        message.Clear();
        fixed (byte* bytes = body)
            if (header.Kind == MessageKind.Error || message.Unmarshal(bytes, body.Length) != 0)
                throw new IOException($"{header.Module}/{header.Command} failed.");
        if (header.Kind != MessageKind.Push)
        {
            answered.Release();
            return;
        }
        Allocated = (Allocated.Bytes + GC.GetAllocatedBytesForCurrentThread() - before, Allocated.Messages + 1);
        SeenPlayers = Math.Max(SeenPlayers, frame.Players.Count);
        lock (offsets)
            offsets.Add(Stopwatch.GetElapsedTime(0).TotalMilliseconds - frame.Frame * FrameLength);
    }

    void IConnectionOwner.Closed(Connection from, string reason) { }
}
