using Veyra.Protocol;

namespace Veyra.Server.World;

/// Something that players do: what the server knows of it, and its answers. Each has a line in Features.
abstract class Feature(GameServer server)
{
    internal Dictionary<(ModuleCmd, ushort), Answer> Answers { get; } = [];

    protected GameServer Server => server;

    protected Universe Universe => server.Universe;

    /// Somebody is about to come into a scene: fills in this feature's part of him. May read what is stored.
    internal virtual void Enter(Citizen citizen) { }

    /// He is gone. All scenes stand still meanwhile.
    internal virtual void Leave(Citizen citizen) { }

    /// Thirty times a second, before the players hear what is new. All scenes stand still meanwhile.
    internal virtual void Tick() { }

    /// The same for each scene, after that. Not for one that has ended.
    internal virtual void Tick(Scene scene) { }

    /// A new scene that goes by this name; null when this feature makes no such one, or not any more. All scenes stand still meanwhile.
    internal virtual Scene? Make(SceneKey key) => null;

    /// It has ended, and everybody has left it.
    internal virtual void Forget(Scene scene) { }

    /// An answer that takes a Session may be had by everybody who has logged in, and may wait for the disk.
    protected void Answer<TRequest, TReply>(Request<TRequest, TReply> request, Func<Session, TRequest, TReply> answer)
        where TRequest : class, PbObj, new() where TReply : PbObj =>
        Add(request, (session, body) => Write(answer(session, Read<TRequest>(body))));

    protected void Answer<TRequest>(Command<TRequest> command, Action<Session, TRequest> take) where TRequest : class, PbObj, new() =>
        Add(command, (session, body) =>
        {
            take(session, Read<TRequest>(body));
            return [];
        });

    /// One that takes a Citizen only by those who are in a scene. All scenes stand still meanwhile, so nothing may be waited for.
    protected void Answer<TRequest, TReply>(Request<TRequest, TReply> request, Func<Citizen, TRequest, TReply> answer)
        where TRequest : class, PbObj, new() where TReply : PbObj =>
        Add(request, (session, body) =>
        {
            var asked = Read<TRequest>(body);
            lock (Universe.Door)
                return Write(answer(In(session), asked));
        });

    protected void Answer<TRequest>(Command<TRequest> command, Action<Citizen, TRequest> take) where TRequest : class, PbObj, new() =>
        Add(command, (session, body) =>
        {
            var told = Read<TRequest>(body);
            lock (Universe.Door)
                take(In(session), told);
            return [];
        });

    void Add<T>(Command<T> command, Answer answer) where T : PbObj => Answers.Add((command.Module, command.Number), answer);

    protected static Citizen In(Session session) => session.Citizen ?? throw new RefusedException("He is in no scene.");

    static unsafe T Read<T>(ReadOnlySpan<byte> body) where T : class, PbObj, new()
    {
        var message = new T();
        fixed (byte* bytes = body)
            return message.Unmarshal(bytes, body.Length) == 0 ? message : throw new IOException($"What came is no {typeof(T).Name}.");
    }

    static ReadOnlySpan<byte> Write(PbObj reply)
    {
        var buffer = reply.GetBuffer();
        return buffer.AsSpan(0, reply.MarshalTo(buffer, 0));
    }
}
