/*
 * Compares frames on open ground before and after 500 things are added, and prints the
 * differences. The order matters: both baselines, standing and running, must be taken while the
 * ground is empty. The things then arrive in one update, as if from the server, and the same
 * measurements are repeated among them.
 */
using System.Numerics;
using Veyra.Base.Authored;
using Veyra.Protocol;

/// <summary>Times 500 things around the player, 50 of them within reach, while the player stands and while the player walks.</summary>
static class ThingFrames
{
    const int Count = 500, InReach = 50;
    const double Frame = 1 / 60d;

    internal static void Run()
    {
        OpenGround.Open();
        OpenGround.WaitFor(Task.WhenAll(FlagData.Init(), EditorConfigManager.Init(), EffectManager.CreateInstance(),
            ObjectPoolUtility.CreateInstance(),
            DataManager.CreateInstance(), NetManager.CreateInstance(), NetObjectManager.CreateInstance()));
        var alone = OpenGround.Measure(600, Frame);
        // The result of this first walk is dropped, so that first-time costs such as compilation
        // don't raise the baseline that follows.
        RunPast();
        var aloneRunning = RunPast();
        var news = new FrameDataUpdate();
        for (var i = 0; i < Count; i++)
        {
            // Steps of 2.4 radians, about 137.5 degrees, spread the things around the player
            // instead of lining them up.
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            // The first 50 lie at 1.4 m, inside the interactable distance of 1.9 m. The others lie
            // from 6 + 50 * 0.05 = 8.5 m to about 31 m away.
            var away = i < InReach ? 1.4f : 6 + i * 0.05f;
            news.ObjectList.Add(new SceneObjectUpdate
            {
                EntityId = 1000 + (ulong)i, Object = new ObjectSnapShot { CfgId = 7 }, EditorInfo = new EditorInfo
                    { AssetFlagId = 1038107 },
                Transform = new TransformSnapShot { Position = new() { X = sin * away, Z = cos * away }, Rotate = new() },
                GasInfo = new GASProto
                {
                    GameplayFlagList = { new GameplayFlagProto { Flag = 26, Stack = 1 } },
                    BehaviorList = { new GASBehaviorInfo
                        { UniqueId = 1, InteractableBehaviorInfo = new() { InteractableDistance = 1.9f } } },
                    ContextList = { new GASContextProto
                        { SelfId = 1, CfgId = Veyra.Config.ConfigConst.GameplayFlag.GAS_BEHAVIOR_INTERACTABLE } },
                },
            });
        }
        DataManager.UpdateFrameData(news, false);
        // Objects appear over several frames, so frames are run until all exist. The 300 frames
        // after that are measured but not used, to let things settle.
        while (NetObjectManager.Objects.Count < Count)
            OpenGround.Step(Frame);
        OpenGround.Measure(300, Frame);
        var among = OpenGround.Measure(1200, Frame);
        Console.WriteLine($"{Count} things, {PlayerManager.Controller?.PlayerNewInteractComp.Offers.Count} offers (< 0.3 ms): "
            + $"{among.Time - alone.Time:0.000} ms a frame, "
            + $"{among.Bytes - alone.Bytes} bytes");
        Console.WriteLine($"Who runs past them: 99 of 100 frames take {RunPast() - aloneRunning:0.00} ms longer at most (< 4)");
    }

    /// <summary>Walks back and forth through the things, and returns the milliseconds within which 99 of 100 frames are done.</summary>
    static double RunPast()
    {
        var times = new double[1200];
        for (var frame = 0; frame < times.Length; frame++)
        {
            // The sine reaches 1200 * 0.005 = 6 radians, nearly one full swing, between 30 m and
            // -30 m.
            PlayerManager.Controller!.SetPosition(new Vector3(0, 0, 30 * MathF.Sin(frame * 0.005f)));
            times[frame] = OpenGround.Step(Frame);
        }
        // Standing is measured at the origin, in the middle of the things, so the player has to
        // return there.
        PlayerManager.Controller!.SetPosition(default);
        Array.Sort(times);
        // This is index 1188 of 1200, so only the 11 slowest frames lie above it.
        return times[times.Length * 99 / 100];
    }
}
