using static Veyra.Config.ConfigEnum;
using static Veyra.Server.World.Reaction;

namespace Veyra.Server.World;

/// <summary>The reactions of neighbours, by event and temper.</summary>
sealed partial class NeighbourMind
{
    /// <summary>Reactions to each event, in the order of Temper: shy, calm, grumpy, tough, proud.</summary>
    static readonly Dictionary<Happening, Reaction[]> reactions = new()
    {
        [Happening.RunInto] = [Apologise, ShakeHead, Scold, Scold, Scold],
        [Happening.Pushed] = [StepBack, Scold, PushBack, Fight, PushBack],
        [Happening.PushedAgain] = [Run, Leave, Fight, Fight, Fight],
        [Happening.Hit] = [Run, Leave, Fight, Fight, Fight],
        [Happening.ThrownAt] = [Run, Leave, Scold, Fight, Scold],
        [Happening.FightNear] = [Run, Hide, Hide, LookOn, Hide],
        [Happening.AimedAt] = [Cower, Cower, Leave, Scold, Run],
        [Happening.ShotAt] = [Run, Run, Run, Run, Run],
        [Happening.ShotNear] = [Run, Hide, Hide, Hide, Run],
        [Happening.ShotFar] = [Leave, LookOn, LookOn, LookOn, Leave],
        [Happening.Dance] = [ShakeHead, Laugh, ShakeHead, LookOn, Laugh],
        [Happening.SlowCar] = [None, ShakeHead, Scold, Scold, ShakeHead],
        [Happening.FastCar] = [Run, ShakeHead, Scold, Scold, Scold],
        [Happening.PulledOut] = [Run, Scold, Scold, Fight, CallHelp],
        [Happening.Greeted] = [Greet, Greet, ShakeHead, Greet, Greet],
        [Happening.GreetedAgain] = [ShakeHead, Laugh, Scold, ShakeHead, ShakeHead],
        [Happening.Followed] = [LookOn, LookOn, Scold, Scold, LookOn],
    };

    /// <summary>
    /// How each reaction looks and sounds: row of MonsterAnimation, row of NpcMoodBubble, subject of the talk, and length in seconds.
    /// </summary>
    static readonly Dictionary<Reaction, (int Gesture, int Mood, Scenario About, double Seconds)> acts = new()
    {
        [Greet] = (1, 1, Scenario.TalkNpcRespond, 1.8), [Apologise] = (2, 2, Scenario.WalkIntoNpc, 1.7),
        [ShakeHead] = (3, 3, Scenario.TooClose, 1.5), [Scold] = (4, 4, Scenario.WalkIntoNpc, 2.2),
        [Laugh] = (7, 1, Scenario.RandomDialogue, 3.5),
        [LookOn] = (5, 5, Scenario.CrimeNearby, 4), [CallHelp] = (6, 6, Scenario.CarStolen, 3.6),
        [PushBack] = (10, 4, Scenario.PlayerWarning, 1),
    };
}
