namespace Veyra.Server.World;

/// Takes the body of a message, and gives that of the reply.
delegate ReadOnlySpan<byte> Answer(Session session, ReadOnlySpan<byte> body);
