using Veyra.Protocol;

namespace Veyra.Server.World;

/// Those who guard the yard at the quay. Who falls is replaced, once nobody is there to see it.
sealed class Gang(GameServer server) : Feature(server)
{
    /// Metres: from where one sees somebody come, and hears something break.
    const float Seen = 70, Hearing = 25;

    /// Seconds between two looks at the posts, until somebody new stands there, and for which one remembers who has fought.
    const double Interval = 1, Replaced = 90, Fight = 60;

    readonly Dictionary<Post, (Npc Npc, double FreeAt)> guards = [];
    double next;
    bool isTaken = true;

    internal override void Tick()
    {
        if (Universe.Now < next)
            return;
        next = Universe.Now + Interval;
        foreach (var post in Server.Tables.Posts)
            if (!guards.TryGetValue(post, out var guard))
                guards[post] = (Put(post), 0);
            else if (guard.Npc.IsGone && guard.FreeAt == 0)
                guards[post] = guard with { FreeAt = Universe.Now + Replaced };
            else if (guard.Npc.IsGone && Universe.Now > guard.FreeAt && !Universe.City.People.Any(citizen => Vector3.Distance(citizen.Role.Place, post.Place) < Seen))
                guards[post] = (Put(post), 0);
        var wasTaken = isTaken;
        isTaken = guards.Values.All(static guard => guard.Npc.Mind is Watchman { IsBeaten: true });
        if (isTaken && !wasTaken)
            Congratulate();
    }

    /// Something breaks there: one of them goes and looks, and whoever else is near turns round.
    internal void Hear(Scene scene, Vector3 place)
    {
        var isSeen = false;
        foreach (var npc in scene.Entities.Near<Npc>(place, Hearing).OrderBy(npc => Vector3.Distance(npc.Place, place)))
            if (npc.Mind is Watchman watchman)
                isSeen = isSeen || watchman.Look(place);
            else if (npc.Mind is NeighbourMind neighbour)
                neighbour.Look(place);
    }

    /// Whoever has fought there.
    void Congratulate()
    {
        foreach (var citizen in Universe.City.People)
            if (!citizen.Vitals.IsDead && Universe.Now - citizen.LastFight < Fight && guards.Keys.Any(post => Vector3.Distance(citizen.Role.Place, post.Place) < Seen))
                citizen.Session.Push(SceneCmd.Tip, new TipNtf { CfgId = (int)TipReason.YardTaken });
    }

    Npc Put(Post post)
    {
        var people = Server.Features.Get<Neighbours>();
        var npc = people.Put(Universe.City, post.Name, post.Place, post.Turn);
        var watchman = new Watchman(npc, people);
        npc.Mind = watchman;
        if (Server.Tables.Weapon.ContainsKey(post.Weapon))
            watchman.Arm(Server.Features.Get<Weapons>().Make(post.Weapon));
        return npc;
    }
}
