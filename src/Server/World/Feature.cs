using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>
/// Base class for the parts of the game: each holds its state on the server and answers its messages. New features need a line in Features.
/// </summary>
abstract class Feature(GameServer server)
{
    internal Dictionary<(ModuleCmd, ushort), Answer> Answers { get; } = [];

    protected GameServer Server => server;

    protected Universe Universe => server.Universe;

    /// <summary>
    /// Called before a player enters a scene, to fill in this feature's part of the Citizen. Runs without Universe.Door, so it may read the
    /// database. If the connection ends meanwhile, neither Arrive nor Leave is called, so what belongs to this visit must be stored in the
    /// Citizen.
    /// </summary>
    internal virtual void Enter(Citizen citizen) { }

    /// <summary>Called when a player has entered a scene, with Universe.Door held. Each call is followed by one of Leave later.</summary>
    internal virtual void Arrive(Citizen citizen) { }

    /// <summary>Called after a player has left a scene, with Universe.Door held.</summary>
    internal virtual void Leave(Citizen citizen) { }

    /// <summary>Called 30 times a second, before the frames are sent, with Universe.Door held.</summary>
    internal virtual void Tick() { }

    /// <summary>Called for each running scene, after Tick() of all features, with Universe.Door held.</summary>
    internal virtual void Tick(Scene scene) { }

    /// <summary>
    /// Creates the scene with this key, with Universe.Door held. Returns null if the scene belongs to another feature, or no longer exists.
    /// </summary>
    internal virtual Scene? Make(SceneKey key) => null;

    /// <summary>Called when a scene has ended and its last player has left.</summary>
    internal virtual void Forget(Scene scene) { }

    /// <summary>Registers an answer to a request. Any client that has logged in may send it. The answer may wait for the disk.</summary>
    protected void Answer<TRequest, TReply>(Request<TRequest, TReply> request, Func<Session, TRequest, TReply> answer)
        where TRequest : class, PbObj, new() where TReply : PbObj =>
        Add(request, (session, body) => Write(answer(session, Read<TRequest>(body))));

    protected void Answer<TRequest>(Command<TRequest> command, Action<Session, TRequest> take) where TRequest : class, PbObj, new() =>
        Add(command, (session, body) =>
        {
            take(session, Read<TRequest>(body));
            return [];
        });

    /// <summary>
    /// Registers an answer to a request from players in a scene. It is called with Universe.Door held, so it must not wait for anything.
    /// </summary>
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

    protected static Citizen In(Session session) => session.Citizen ?? throw new RefusedException("The player isn't in a scene.");

    static unsafe T Read<T>(ReadOnlySpan<byte> body) where T : class, PbObj, new()
    {
        var message = new T();
        fixed (byte* bytes = body)
            return message.Unmarshal(bytes, body.Length) == 0 ? message
                : throw new IOException($"The message isn't a valid {typeof(T).Name}.");
    }

    static ReadOnlySpan<byte> Write(PbObj reply)
    {
        var buffer = reply.GetBuffer();
        return buffer.AsSpan(0, reply.MarshalTo(buffer, 0));
    }
}
