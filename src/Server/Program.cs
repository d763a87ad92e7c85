using Veyra.Server;

var options = ServerOptions.Parse(args);
if (options == null)
{
    Console.Error.WriteLine("./server [--address HOST] [--port NUMBER] [--web-port NUMBER] [--data FOLDER]");
    return 2;
}
await using var server = await GameServer.Start(options);
Console.WriteLine($"Web services: {server.WebAddress}");
Console.WriteLine($"Game: {server.GameAddress}");
if (server.Fingerprint != null)
    Console.WriteLine($"Certificate: {server.Fingerprint}");

var end = new TaskCompletionSource();
Console.CancelKeyPress += (_, press) =>
{
    press.Cancel = true;
    end.TrySetResult();
};
AppDomain.CurrentDomain.ProcessExit += (_, _) => end.TrySetResult();
await end.Task;
return 0;
