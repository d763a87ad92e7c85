using System.Diagnostics;
using System.Net.Http.Json;
using System.Text.Json.Nodes;
using Engine.Sound;
using Veyra.Protocol;

/// <summary>
/// Measures the delay of a voice from one player's microphone over the real server to another player, and what eight speakers cost the main
/// thread.
/// </summary>
static class VoiceFrames
{
    const int Speakers = 8, Words = 30;

    /// <summary>Seconds between two words, long enough for the connection to treat them as separate.</summary>
    const double Pause = 1.2;

    /// <summary>A microphone that produces a tone while somebody speaks.</summary>
    sealed class Mouth : ISampleSource
    {
        readonly long opened = Stopwatch.GetTimestamp();
        int made;

        /// <summary>Seconds from opening the microphone to the start of the tone.</summary>
        internal double From { get; private set; } = double.MaxValue;

        internal double Until { get; set; }

        public int Channels => 1;

        internal double Now => Stopwatch.GetElapsedTime(opened).TotalSeconds;

        internal void Speak(double seconds)
        {
            Until = Now + seconds;
            From = Now;
        }

        public int Read(Span<short> samples)
        {
            var count = Math.Clamp((int)(Now * VoiceRecorder.Rate) - made, 0, samples.Length);
            for (var i = 0; i < count; i++, made++)
                samples[i] = made / (double)VoiceRecorder.Rate is var time && time >= From && time < Until
                    ? (short)(12000 * Math.Sin(made * 440 * Math.Tau / VoiceRecorder.Rate)) : (short)0;
            return count;
        }
    }

    static readonly float[] samples = new float[SoundFile.Rate / 60 * 2];
    static readonly double[] times = new double[600];
    static long last;

    internal static void Run()
    {
        using var city = CityServer.Start(walkers: Speakers).GetAwaiter().GetResult();
        var mouths = new List<Mouth>();
        var recorders = new List<VoiceRecorder>();
        foreach (var walker in city.People)
        {
            var mouth = new Mouth();
            mouths.Add(mouth);
            recorders.Add(new VoiceRecorder(() => mouth, (counter, packet) =>
                walker.Speak(new VoiceProto { Counter = counter, Packet = packet.ToArray() })));
        }
        // The server disconnects clients that send nothing for a long time.
        _ = Task.Run(() => city.Walk(seconds: 600));
        OpenGround.Open();
        Sounds.OpenInMemory();
        OpenGround.WaitFor(Enter(city.Web));
        while (PedManager.PedList.Count < Speakers)
            Hear();

        var delays = new List<double>();
        for (var i = 0; i < Words; i++)
        {
            for (var rest = Stopwatch.StartNew(); rest.Elapsed.TotalSeconds < Pause;)
                Hear();
            mouths[0].Speak(0.3);
            while (Hear().Loudest < 0.02f)
                ;
            delays.Add((mouths[0].Now - mouths[0].From) * 1000);
        }
        delays.Sort();
        Console.WriteLine($"From a microphone to another's ear (< 150 ms): median {delays[Words / 2]:0} ms, slowest {delays[^1]:0} ms");

        var bytes = GC.GetAllocatedBytesForCurrentThread();
        var silent = Measure();
        bytes = (GC.GetAllocatedBytesForCurrentThread() - bytes) / 600;
        foreach (var mouth in mouths)
            mouth.Speak(60);
        Measure();
        var loud = Measure();
        Console.WriteLine($"{Speakers} voices (< 0.1 ms): {loud - silent:0.000} ms a frame of the main thread; {bytes} bytes without them");
        recorders.ForEach(static recorder => recorder.Dispose());
    }

    /// <summary>Returns the average of the fastest tenth of the frames.</summary>
    static double Measure()
    {
        for (var i = 0; i < times.Length; i++)
            times[i] = Hear().Time;
        Array.Sort(times);
        return times.Take(60).Average();
    }

    /// <summary>
    /// Waits until the next frame is due, 60 times a second, and runs it. The measured time excludes the rendering of the sound.
    /// </summary>
    static (double Time, float Loudest) Hear()
    {
        while (Stopwatch.GetElapsedTime(last).TotalSeconds < 1 / 60d)
            Thread.Sleep(1);
        last = Stopwatch.GetTimestamp();
        var time = OpenGround.Step(1 / 60d);
        Sounds.Render(samples);
        return (time, samples.Max());
    }

    /// <summary>Logs the game in and places the player among the speakers.</summary>
    static async Task Enter(string web)
    {
        await NetManager.CreateInstance();
        await DayTimeManager.CreateInstance();
        await DataManager.CreateInstance();
        await PedManager.CreateInstance();
        await VoiceChatManager.CreateInstance();
        using var http = new HttpClient();
        var login = (await (await http.PostAsJsonAsync(web + "/taptap_login", new { kid = "k", mac_key = "m", unionid = "listener" }))
            .Content.ReadFromJsonAsync<JsonNode>())!;
        await NetManager.Connect((string)login["addr"]!);
        await NetCmd.AuthenticateUser(new AuthenticateUserReq { UserId = (ulong)login["user_id"]!, Token = (string)login["token"]! });
        await NetCmd.AvatarEdit(new AvatarEditReq { Avatar = new Avatar { Name = "Listener", Gender = 1 } });
        await NetCmd.EnterGame(new EnterGameReq());
        var scene = await NetCmd.TmpFirstEnterScene(new EnterCityReq());
        DataManager.EnterScene(scene.Data);
        // The player is moved to the place that the server has chosen.
        PlayerManager.Controller!.Motor.SetPosition(scene.Data.SelfInfo!.Transform!.Position.ToVec3());
        DataManager.SetSceneUnique(scene.Data.SceneUnique);
        await NetCmd.LoadingFinish(new LoadingFinishReq());
    }
}
