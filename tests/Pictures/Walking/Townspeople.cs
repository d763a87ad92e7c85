using Veyra.Config;
using Veyra.Protocol;
using Npc = Veyra.Server.World.Npc;

namespace PicturesTests.Walking;

/// <summary>
/// People of the city, by the server's messages. This server learns of nothing that happens in the game unless a test tells it.
/// </summary>
sealed class Townspeople
{
    readonly List<Npc> all = [];
    readonly HashSet<ulong> known = [];
    int frames;

    internal Townspeople()
    {
        TestGround.WaitFor(DataManager.CreateInstance());
        TestGround.WaitFor(PedestrianWaypointManager.CreateInstance());
        TestGround.WaitFor(MonsterManager.CreateInstance());
        DataManager.Interpolation.Init();
    }

    internal long Stamp => 1_000_000 + frames * 1000L / 60;

    internal Npc Add(int row, Vector3 place, float turn = 0, int number = 0)
    {
        var npc = new Npc((ulong)(100 + row + number), ConfigLoader.NpcMap[row],
            new InitNpc { id = row, position = place, rotation = new(0, turn, 0), npcId = row },
            null, ConfigLoader.AvatarPartMap, Stamp);
        all.Add(npc);
        return npc;
    }

    internal static MonsterController Of(Npc npc) => MonsterManager.MonsterMap[npc.Entity];

    /// <summary>Runs until all people have their bodies and clothes.</summary>
    internal void Appear()
    {
        while (MonsterManager.MonsterMap.Count < all.Count)
        {
            Tell();
            Stage.Step(1 / 60d);
        }
        for (var i = 0; i < 60; i++)
        {
            Tell();
            Stage.Step(1 / 60d);
        }
    }

    /// <summary>Sends the people's state. Call it in each frame: like the server, it sends one in every two.</summary>
    internal void Tell()
    {
        if (frames++ % 2 != 0)
            return;
        var frame = new FrameDataUpdate { NowServerStamp = Stamp };
        foreach (var npc in all)
            npc.Write(frame, known.Add(npc.Entity));
        DataManager.UpdateFrameData(frame, false);
        foreach (var npc in all)
            npc.ForgetNews();
    }
}
