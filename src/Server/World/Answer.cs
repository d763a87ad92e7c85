namespace Veyra.Server.World;

/// <summary>Handles a message: takes its body, and returns the body of the reply.</summary>
delegate ReadOnlySpan<byte> Answer(Session session, ReadOnlySpan<byte> body);
