using Veyra.Config;

namespace Veyra.Server.World;

/// The people who live in the city, each at his place and with his habits.
sealed class Neighbours : Feature
{
    /// Frames between two looks where everybody is.
    const int Interval = 6;

    /// Metres within which a way belongs to a home.
    const float AtHome = 3;

    readonly List<Npc> all = [];
    int frame;

    public Neighbours(GameServer server) : base(server)
    {
        foreach (var home in server.Tables.InitNpc.Values)
            if (server.Tables.Npc.TryGetValue(home.npcId, out var kind))
                Add(home, kind);
            else
                Log.Warning($"Home {home.id} belongs to {home.npcId}, who is missing in the table of people.");
    }

    internal override void Tick()
    {
        if (++frame % Interval != 0)
            return;
        foreach (var npc in all)
            npc.Follow(Universe.Stamp);
    }

    void Add(InitNpc home, Config.Npc kind)
    {
        var lane = Server.Tables.WalkLanes.Values.FirstOrDefault(lane => lane.DistanceTo(home.position) < AtHome);
        var npc = new Npc(Universe.NewEntity(), kind, home, lane, Server.Tables.AvatarPart, Universe.Stamp);
        all.Add(npc);
        Universe.City.Entities.Add(npc);
    }
}
