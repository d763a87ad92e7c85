/*
 * Puts one local server under several kinds of load and checks that its walking players still get
 * their frames in time. For each kind, Judge starts ten pushing tasks and one that keeps logging
 * in new players, walks the city's own people for a minute, then cancels the token and collects
 * the results. Crowd and Deaf use bare sockets, while Leap, Shout and Return give Play a routine
 * that it repeats for a logged-in player. All kinds share the same city, so what one leaves behind
 * can show in the next.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Veyra.Protocol;

/// <summary>Tests whether walking players notice when others burden the server. Each kind of burden lasts a minute.</summary>
static class Strangers
{
    const int Minute = 60, Houses = 10;

    static readonly byte[] ping = [0, 0, 0, 0, 1, (byte)ModuleCmd.Gateway, 2, 0, 1, 0, 0, 0, 0, 0, 0, 0];

    /// <summary>
    /// Counts the numbers that Next has handed out, across all tasks and tests.
    /// </summary>
    static int visitors;

    /// <summary>Runs all tests, or those whose description contains the word.</summary>
    public static async Task Run(string word)
    {
        using var city = await CityServer.Start();
        // A run without any burden, to compare the others with.
        await Judge("nobody", static (_, _) => Task.CompletedTask);
        await Judge("Strangers by the thousand", (house, end) => Crowd(city, house, end));
        await Judge("Strangers who never read", (house, end) => Deaf(city, house, end));
        await Judge("Players who come in again and again, and leap", (house, end) => Leap(city, house, end));
        await Judge("Players who send without end", (house, end) => Shout(city, house, end));
        await Judge("Players who are rescued and come back", (house, end) => Return(city, house, end));

        async Task Judge(string who, Func<int, CancellationToken, Task> push)
        {
            // The comparison is case-sensitive and matches any part of the description: "come"
            // selects both the players who come in again and those who come back.
            if (!who.Contains(word))
                return;
            using var end = new CancellationTokenSource();
            var pushing = Enumerable.Range(2, Houses).Select(house => Task.Run(() => push(house, end.Token))).ToArray();
            var newcomers = Task.Run(() => ComeIn(city, end.Token));
            city.People[0].Hang(TimeSpan.FromSeconds(5));
            var errors = await city.Walk(Minute);
            end.Cancel();
            // A failed push throws here, so a test whose burden broke down does not print a
            // verdict.
            await Task.WhenAll(pushing);
            // Picks the 99th percentile, which relies on the errors being in ascending order.
            var late = errors[errors.Length * 99 / 100];
            var wait = await newcomers;
            var cut = city.People.Count(static walker => !walker.IsIn);
            Console.WriteLine($"{who}: 99 of 100 frames within {late:0} ms, "
                + $"a login took at most {wait:0.0} s, {city.Megabytes} MB, {cut} cut off"
                + (late <= 55 && wait <= 2 && city.Megabytes < 300 && cut == 0 ? "" : ": TOO MUCH"));
        }
    }

    /// <summary>Returns the longest time in seconds that a new player has waited to enter.</summary>
    static async Task<double> ComeIn(CityServer city, CancellationToken end)
    {
        // The token is looked at only between logins, so a login that has begun when the test ends
        // still counts towards the longest.
        for (var longest = 0.0; ; longest = Math.Max(longest, await Time()))
            if (end.IsCancellationRequested)
                return longest;

        async Task<double> Time()
        {
            var start = Stopwatch.GetTimestamp();
            using var walker = new Walker(Next());
            await walker.Enter(city.Web);
            var time = Stopwatch.GetElapsedTime(start).TotalSeconds;
            // The time is already taken, so this second is not part of it. The walker stays
            // connected meanwhile and is disposed afterwards.
            await Task.Delay(1000);
            return time;
        }
    }

    /// <summary>
    /// Opens a new connection about every 5 ms and sends the ping on all that are open. Beyond 200
    /// the oldest is closed, so ten houses hold up to 2,000 together.
    /// </summary>
    static async Task Crowd(CityServer city, int house, CancellationToken end)
    {
        var crowd = new Queue<Socket>();
        while (!end.IsCancellationRequested)
        {
            crowd.Enqueue(Connect(city, house));
            foreach (var one in crowd)
                TrySend(one, ping);
            if (crowd.Count > 200)
                crowd.Dequeue().Dispose();
            // The delay ignores the token on purpose: the loop ends by its condition, and the
            // sockets below are still disposed.
            await Task.Delay(5, CancellationToken.None);
        }
        foreach (var one in crowd)
            one.Dispose();
    }

    static async Task Deaf(CityServer city, int house, CancellationToken end)
    {
        // 1,000 pings of 16 bytes make 16,000 bytes a send, and 40 sends make up to 640,000 for
        // each of the 20 sockets. Nothing here receives the answers.
        var much = Enumerable.Repeat(ping, 1000).SelectMany(static bytes => bytes).ToArray();
        while (!end.IsCancellationRequested)
        {
            var crowd = Enumerable.Range(0, 20).Select(_ => Connect(city, house)).ToArray();
            for (var i = 0; i < 40; i++)
                foreach (var one in crowd)
                    TrySend(one, much);
            await Task.Delay(100, CancellationToken.None);
            Array.ForEach(crowd, static one => one.Dispose());
        }
    }

    static Task Leap(CityServer city, int house, CancellationToken end) => Play(city, house, end, static async player =>
    {
        player.Step(0, 50);
        await player.Ask(LogicCmd.ReturnNowScene, new ReturnNowSceneReq());
        await player.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
    });

    static Task Shout(CityServer city, int house, CancellationToken end) => Play(city, house, end, static player =>
    {
        // Sends up to 60,000 steps without waiting for anything, and stops early only if the
        // player is cut off. The token is checked by Play between two such runs.
        for (var i = 0; i < 60_000 && player.IsIn; i++)
            player.Step(i);
        return Task.CompletedTask;
    });

    static Task Return(CityServer city, int house, CancellationToken end) => Play(city, house, end, static async player =>
    {
        // Each request is awaited before the next, so the player is revived, returned to the scene
        // and done with loading in this order before the next fall.
        player.Fall();
        await player.Ask(SceneCmd.Reborn, new RebornReq());
        await player.Ask(LogicCmd.ReturnNowScene, new ReturnNowSceneReq());
        await player.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
    });

    /// <summary>Plays as one client. If the server disconnects it, it logs in again, up to ten times a second.</summary>
    static async Task Play(CityServer city, int house, CancellationToken end, Func<Walker, Task> push)
    {
        // The number is drawn once and kept for each new login, so the server sees the same player
        // come back rather than a stranger.
        var number = Next();
        while (!end.IsCancellationRequested)
            try
            {
                using var player = new Walker(number);
                await player.Enter(city.Web, From(house));
                while (!end.IsCancellationRequested && player.IsIn)
                    await push(player);
            }
            catch (IOException)
            {
                // Only an IOException counts as being disconnected. Other exceptions end the task
                // and surface in Judge.
                await Task.Delay(100, CancellationToken.None);
            }
    }

    /// <summary>
    /// Many tasks ask at the same time, so the counter is raised atomically and no two get the same
    /// number. The first is 1001.
    /// </summary>
    static int Next() => 1000 + Interlocked.Increment(ref visitors);

    /// <summary>Returns one of this machine's local addresses.</summary>
    static IPAddress From(int house) => IPAddress.Parse($"127.0.0.{house}");

    static Socket Connect(CityServer city, int house)
    {
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { ReceiveBufferSize = 4096 };
        // Binding has to come before connecting, since it sets the address that the server sees.
        // Port 0 lets the system choose a free one.
        socket.Bind(new IPEndPoint(From(house), 0));
        socket.Connect(IPEndPoint.Parse(city.Game));
        return socket;
    }

    static void TrySend(Socket socket, byte[] bytes)
    {
        // The server may close these connections at any time. That is an expected outcome, and it
        // must not stop the rest of the crowd.
        try
        {
            socket.Send(bytes);
        }
        catch (SocketException)
        {
        }
    }
}
