/*
 * Runs the server process from the command line to its exit code: 2 for invalid arguments, 1 if
 * files or permissions prevent the start, 0 after an orderly end. Once started, it prints the
 * addresses and waits for a signal or, if so set, for the server to become empty.
 */
using System.Runtime.InteropServices;
using Veyra.Server;

var options = ServerOptions.Parse(args);
if (options == null)
{
    Console.Error.WriteLine(
        "./server [--address HOST] [--port NUMBER] [--web-port NUMBER] [--data FOLDER] [--packages FOLDER] [--new-accounts NUMBER] "
        + "[--until-empty] [--console]");
    return 2;
}
GameServer started;
try
{
    started = await GameServer.Start(options);
}
catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
{
    Console.Error.WriteLine($"The server can't start: {exception.Message}");
    return 1;
}
// Disposed when the code below returns, so the process exits only after that has finished.
await using var server = started;
// Reading the tables leaves much garbage, which would otherwise stay in memory for hours.
GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
Console.WriteLine($"To play here: ./play --server {server.WebAddress}");
Console.WriteLine($"The game then connects to {server.GameAddress}");
if (server.Fingerprint != null)
    Console.WriteLine($"Certificate: {server.Fingerprint}");

// Continuations run elsewhere, so the signal handler returns without running the shutdown itself.
var end = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
using var termination = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
await (options.EndsWhenEmpty ? Task.WhenAny(end.Task, server.WaitUntilEmpty()) : end.Task);
return 0;

// Cancels the signal, since the process must first store the roles.
void End(PosixSignalContext signal)
{
    signal.Cancel = true;
    // A second signal finds the result already set, where SetResult would throw.
    end.TrySetResult();
}
