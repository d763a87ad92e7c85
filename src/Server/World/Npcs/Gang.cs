using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>
/// Puts up the gang that guards the yard at the quay. Members who die are replaced after a while, when no player is near.
/// </summary>
sealed class Gang(GameServer server) : Feature(server)
{
    /// <summary>Distance in metres from a post within which players count as present.</summary>
    const float Seen = 70;

    /// <summary>Distance in metres within which people hear something break.</summary>
    const float Hearing = 25;

    /// <summary>Seconds between two checks of the posts.</summary>
    const double Interval = 1;

    /// <summary>Seconds until a dead guard is replaced.</summary>
    const double Replaced = 90;

    /// <summary>Seconds after a fight in which a player counts as having taken part.</summary>
    const double Fight = 60;

    /// <summary>The guard of each post. FreeAt is the time at which a dead one can be replaced, or 0.</summary>
    readonly Dictionary<Post, (Npc Npc, double FreeAt)> guards = [];
    double next;

    /// <summary>True if all guards are beaten.</summary>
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
            else if (guard.Npc.IsGone && Universe.Now > guard.FreeAt
                && !Universe.City.People.Any(citizen => Vector3.Distance(citizen.Role.Place, post.Place) < Seen))
                guards[post] = (Put(post), 0);
        var wasTaken = isTaken;
        isTaken = guards.Values.All(static guard => guard.Npc.Mind is Watchman { IsBeaten: true });
        if (isTaken && !wasTaken)
            Congratulate();
    }

    /// <summary>Lets one of the guards investigate a noise. Others nearby turn round.</summary>
    internal void Hear(Scene scene, Vector3 place)
    {
        var isSeen = false;
        foreach (var npc in scene.Entities.Near<Npc>(place, Hearing).OrderBy(npc => Vector3.Distance(npc.Place, place)))
            if (npc.Mind is Watchman watchman)
                isSeen = isSeen || watchman.Look(place);
            else if (npc.Mind is NeighbourMind neighbour)
                neighbour.Look(place);
    }

    /// <summary>Congratulates the players who have beaten all guards.</summary>
    void Congratulate()
    {
        foreach (var citizen in Universe.City.People)
            if (!citizen.Vitals.IsDead && Universe.Now - citizen.LastFight < Fight
                && guards.Keys.Any(post => Vector3.Distance(citizen.Role.Place, post.Place) < Seen))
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
