using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// <summary>
/// A player inside a scene. Lock Universe.Door before reading or changing it; answers that take a Citizen are called with that lock.
/// </summary>
sealed class Citizen
{
    /// <summary>Number with which clients report that a player crouches.</summary>
    const int Crouching = 4;

    internal readonly ulong Entity;
    internal readonly Session Session;
    internal readonly Scene Scene;

    /// <summary>Entities of the players whom this client has been told of.</summary>
    internal readonly HashSet<ulong> Seen = [];

    /// <summary>Entities other than players that this client has been told of.</summary>
    internal readonly HashSet<SceneEntity> SeenEntities = [];
    internal readonly SenderClock Clock = new();
    internal readonly OpenWay OpenWay = new();
    internal readonly Vitals Vitals = new(most: 100, mostArmor: 50);
    internal readonly MoveControlProto Move = new() { MoveList = { new MoveProto() } };

    internal bool IsLoaded;

    /// <summary>True if the connection is lost, and only the player's body is still in the scene.</summary>
    internal bool IsAway;

    bool hasCheated;

    /// <summary>Number of the last frame that was sent to this client.</summary>
    internal ulong Frame;

    ulong lastEffect;

    /// <summary>
    /// True after the server has moved the player, until the client reports a position near the new one. Until then its moves still come
    /// from the old place.
    /// </summary>
    internal bool IsExpected;

    /// <summary>Distance in metres from the new place within which the client's moves count again.</summary>
    internal float Arrival;

    /// <summary>Time on the server's clock, in seconds, until which the client may take to arrive.</summary>
    internal double ArrivesUntil;

    /// <summary>The role as it was last stored.</summary>
    internal Role Saved;

    internal Citizen(ulong entity, Role role, Session session, Scene scene)
    {
        Entity = entity;
        Session = session;
        Scene = scene;
        Role = role;
        Saved = role;
        State = new PlayerDataUpdate
        {
            BaseInfo = new HumanBaseInfo { Id = role.AccountId, RoleId = role.Id, Name = role.Name, Gender = (uint)role.Gender },
            Transform = new TransformSnapShot { Position = Scene.Of(role.Place), Rotate = Scene.Of(role.Turn) },
            StatisticsInfo = new StatisticsInfo { RoleLevel = 1 },
            Action = new(), PersonStatus = new(), TeamInfo = new(),
        };
        Dress(role.Parts);
        ForgetNews();
    }

    internal Role Role { get; set; }

    /// <summary>Scene to which the player is sent as soon as this one is loaded.</summary>
    internal Scene? Next { get; set; }

    /// <summary>Limits the hits by police officers that the player's own client may report.</summary>
    internal Budget Hits { get; set; } = null!;

    /// <summary>The health that the player had before the current match, and has again after it.</summary>
    internal double HealthAtHome { get; private set; }

    /// <summary>The player's seat in a vehicle, which then determines the position. Null on foot.</summary>
    internal Seat? Seat { get; set; }

    /// <summary>The vehicle that the player left last, and its speed in metres a second.</summary>
    internal (Vehicle Vehicle, float Speed)? Left { get; set; }

    /// <summary>Recent positions of the player.</summary>
    internal Trail Trail { get; } = new();

    /// <summary>Time on the server's clock, in seconds, at which the player last hit somebody or was hit.</summary>
    internal double LastFight { get; set; } = double.NegativeInfinity;

    /// <summary>Other players who have hurt this player, by role, with the time of the attack. This player may fight back.</summary>
    internal Dictionary<ulong, double> Attackers { get; private set; } = [];

    /// <summary>For each shop, when its goods were last renewed, as the player has seen them.</summary>
    internal Dictionary<int, long> SeenShops { get; private set; } = [];

    /// <summary>Time on the server's clock, in seconds, of the player's last shot.</summary>
    internal double FiredAt { get; set; } = double.NegativeInfinity;

    /// <summary>
    /// Height in metres above the ground that must be visible to hit the player. It is low for a crouching player, except for a second
    /// after a shot over the cover.
    /// </summary>
    internal float HeightAt(double now) => Move.MoveList[0].State >> 16 == Crouching && now - FiredAt > 1 ? 0.75f : 1.3f;

    /// <summary>Wanted level that the client's own police has set.</summary>
    internal int WantedInStreets { get; set; }

    /// <summary>
    /// True if the client may show wanted players, and must be told when there are none. It may also know some from the last scene.
    /// </summary>
    internal bool ShowsWanted { get; set; } = true;

    /// <summary>Number of pedestrians and neighbours that the player has harmed.</summary>
    internal int Deeds { get; set; }

    /// <summary>Time at which the player last harmed people of the city, on the server's clock in seconds.</summary>
    internal double DeedAt { get; set; }

    /// <summary>True if the player has no health left, but can still be revived.</summary>
    internal bool IsDown => State.RevivalInfo is { DeadStamp: not 0 };

    /// <summary>
    /// True if the player has turned off fights with other players in the settings. Passive mode is a separate state with the same effect.
    /// </summary>
    internal bool IsPeaceful => State.WantedStatusInfo is { IsPeaceful: true };

    /// <summary>All that the player owns. Only Ledger changes it.</summary>
    internal Goods Goods => Estate.Goods;

    internal Estate Estate { get; set; } = null!;

    /// <summary>The weapons on the player's belt. Null after the player has left the scene, and if the tables have no weapons.</summary>
    internal Arms? Arms { get; set; }

    /// <summary>Contacts, current job and weapon wheel.</summary>
    internal UserDataProto Affairs { get; set; } = new();

    /// <summary>The complete state that other clients get when they first see this player.</summary>
    internal PlayerDataUpdate State { get; }

    /// <summary>Changes since the last frame, for other clients.</summary>
    internal PlayerDataUpdate News { get; } = new();

    /// <summary>Changes since the last frame, for the player's own client.</summary>
    internal PlayerDataUpdate OwnNews { get; } = new();

    internal bool HasNews { get; private set; }

    /// <summary>The serialised changes for other clients in this frame.</summary>
    internal FrameWriter.Piece Piece { get; set; }

    internal bool HasOwnNews { get; private set; }

    /// <summary>
    /// Changes the player's state, and sends the change to all clients that see the player, and to the player's own. The new values are
    /// copied.
    /// </summary>
    internal void Tell(Action<PlayerDataUpdate> change)
    {
        TellOthers(change);
        TellSelf(change);
    }

    /// <summary>
    /// Tells clients of an effect on the player. They know what it does. It stays in the state, since a client that lost it would take its
    /// return for a new effect.
    /// </summary>
    internal void Affect(int effect, ulong by)
    {
        var (info, id) = (Vitals.Info, ++lastEffect);
        info.ContextList.Clear();
        info.ContextList.Add(new GASContextProto
        {
            SelfId = id, InstanceType = GASInstanceType.Effect, CfgId = effect, CasterEntity = Entity, HostEntity = Entity,
            Target = new GASTargetProto { TargetType = GASTargetType.Entity, Entity = by },
        });
        info.EffectList.Clear();
        info.EffectList.Add(new GASEffectInfo { UniqueId = id, PassedStageList = { (int)GASEffectStageType.Start } });
        Tell(update => update.GasInfo = info);
    }

    /// <summary>Sends an event to the other clients. It isn't added to the state, so players who come later don't hear of it.</summary>
    internal void TellNews(Action<PlayerDataUpdate> change)
    {
        change(News);
        HasNews = true;
    }

    /// <summary>Sends a change to the player's own client only.</summary>
    internal void TellSelf(Action<PlayerDataUpdate> change)
    {
        change(OwnNews);
        HasOwnNews = true;
    }

    /// <summary>
    /// Changes the player's state, and tells the other clients only. Used for actions that the player's own client has already shown.
    /// </summary>
    internal void TellOthers(Action<PlayerDataUpdate> change)
    {
        change(State);
        change(News);
        HasNews = true;
    }

    internal void ForgetNews()
    {
        HasNews = false;
        HasOwnNews = false;
        News.Clear();
        OwnNews.Clear();
        News.EntityId = OwnNews.EntityId = State.EntityId = Entity;
    }

    /// <summary>
    /// Ignores the client's moves until they are within this distance of the new place, in metres. If they aren't by the given time, the
    /// player is teleported there.
    /// </summary>
    internal void Expect(float within, double until = double.PositiveInfinity)
    {
        IsExpected = true;
        Arrival = within;
        ArrivesUntil = until;
    }

    internal void Stand(Vector3 place, Vector3 turn)
    {
        Role = Role with { Place = place, Turn = turn, HasArrived = true };
        Scene.Set(State.Transform!.Position!, place);
        Scene.Set(State.Transform.Rotate!, turn);
    }

    /// <summary>False if the player is dead, or if the match is over for the player, who then can neither fight nor use things.</summary>
    internal bool CanAct => !Vitals.IsDead && Scene.IsInPlay(this);

    /// <summary>Tells whether the player is in this scene: also false after another entry, which makes a new Citizen.</summary>
    internal bool IsIn(Scene? scene) => Scene == scene && Scene.Find(Entity) == this;

    /// <summary>
    /// Takes over what belongs to the player and not to one visit: health, armour, deeds, fights, and the goods on a shop's screen, which
    /// stays open. Only those who have died in another scene are alive again. Each match begins with full health, which counts only there.
    /// The armour is the player's own everywhere: a vest is worn out in matches, too, and one from there is kept.
    /// </summary>
    internal void GoOn(Past before)
    {
        HealthAtHome = before.HealthAtHome;
        if (before.Scene == Scene.Unique)
            Vitals.Set(before.Health);
        else if (Scene is not MatchScene && HealthAtHome > 0)
            Vitals.Set(HealthAtHome);
        Vitals.Protect(before.Armor);
        (Deeds, DeedAt) = (before.Deeds, before.DeedAt);
        (LastFight, Attackers, SeenShops) = (before.LastFight, before.Attackers, before.SeenShops);
    }

    /// <summary>Logs the first attempt of a player to cheat.</summary>
    internal void NoteCheating(string how)
    {
        if (!hasCheated)
            Log.Warning($"Role {Role.Id} {how}. This and further ones are ignored.");
        hasCheated = true;
    }

    /// <summary>Changes the player's outfit, and tells all clients that see it.</summary>
    internal void Dress((int, int)[] parts)
    {
        Role = Role with { Parts = parts };
        var info = State.BaseInfo!;
        info.PartList.Clear();
        foreach (var (part, item) in parts)
            info.PartList.Add(new AvatarPart { PartId = part, ItemId = item });
        Tell(update => update.BaseInfo = info);
    }
}
