using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// Somebody who is in a scene now. Who reads or changes him holds the door of the universe; answers that take a Citizen do.
sealed class Citizen
{
    /// The number of the state in which somebody crouches, as games tell it.
    const int Crouching = 4;

    internal readonly ulong Entity;
    internal readonly Session Session;
    internal readonly Scene Scene;

    /// Those of whom he knows all but the latest changes.
    internal readonly HashSet<ulong> Seen = [];
    internal readonly HashSet<SceneEntity> SeenEntities = [];
    internal readonly SenderClock Clock = new();
    internal readonly Vitals Vitals = new(most: 100);
    internal readonly MoveControlProto Move = new() { MoveList = { new MoveProto() } };

    /// <summary>Seconds of way that he can have gone.</summary>
    internal readonly Budget Way;

    internal bool IsLoaded;

    /// His connection is lost, and only his body stands there still.
    internal bool IsAway;

    bool hasCheated;

    /// Of those he has got, the last one's number.
    internal ulong Frame;

    ulong lastEffect;

    /// The city has put him elsewhere, and he may not know it yet: his moves still tell of where he was.
    internal bool IsExpected;

    /// Once he moves within so many metres of there, he is heard again.
    internal float Arrival;

    /// On the server's clock.
    internal double ArrivesUntil;

    /// As it was last stored.
    internal Role Saved;

    internal Citizen(ulong entity, Role role, Session session, Scene scene, Budget way)
    {
        Entity = entity;
        Session = session;
        Scene = scene;
        Role = role;
        Saved = role;
        Way = way;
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

    /// Where he goes as soon as he has arrived here.
    internal Scene? Next { get; set; }

    /// Those of the police, as his own client tells of them.
    internal Budget Hits { get; set; } = null!;

    /// When the police began to look for him, or stopped: in seconds of the server's clock.
    internal double WantedAt { get; set; } = double.NegativeInfinity;

    /// While he sits in a vehicle, it says where he is.
    internal Seat? Seat { get; set; }

    /// The one that he got out of last, and how fast it was, in metres a second.
    internal (Vehicle Vehicle, float Speed)? Left { get; set; }

    /// Where he was a moment ago.
    internal Trail Trail { get; } = new();

    /// When he last hit somebody or was hit, in seconds of the server's clock.
    internal double LastFight { get; set; } = double.NegativeInfinity;

    /// <summary>Players who have hurt him, by entity, and when: he may fight back.</summary>
    internal Dictionary<ulong, double> Attackers { get; } = [];

    /// When he last shot.
    internal double FiredAt { get; set; } = double.NegativeInfinity;

    /// Metres above his soles up to which one has to see to hit him. Who crouches is low, until he shoots over what hides him.
    internal float HeightAt(double now) => Move.MoveList[0].State >> 16 == Crouching && now - FiredAt > 1 ? 0.75f : 1.3f;

    /// How much the police of his own streets is after him, and how many people of the city he has harmed; when he did so last.
    internal int WantedInStreets { get; set; }

    internal int Deeds { get; set; }

    internal double DeedAt { get; set; }

    /// He has no health left, but can still be helped up.
    internal bool IsDown => State.RevivalInfo is { DeadStamp: not 0 };

    /// He wants to hurt nobody, and nobody can hurt him.
    internal bool IsPeaceful { get; set; }

    /// <summary>What he owns. Ledger changes it.</summary>
    internal Goods Goods => Estate.Goods;

    internal Estate Estate { get; set; } = null!;

    /// <summary>Whom he can ring up, his job, and his weapon wheel.</summary>
    internal UserDataProto Affairs { get; set; } = new();

    /// All that others hear of him when they first see him.
    internal PlayerDataUpdate State { get; }

    /// What has changed since the last frame, for the others and for himself.
    internal PlayerDataUpdate News { get; } = new();

    internal PlayerDataUpdate OwnNews { get; } = new();

    internal bool HasNews { get; private set; }

    /// His news as the others hear them in this frame.
    internal FrameWriter.Piece Piece { get; set; }

    internal bool HasOwnNews { get; private set; }

    /// Changes his state. All who see him hear of it with the next frame, and he does too. What is set is copied.
    internal void Tell(Action<PlayerDataUpdate> change)
    {
        TellOthers(change);
        TellHim(change);
    }

    /// An effect that something has on him. His own game knows what it does.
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
        TellHim(update => update.GasInfo = info);
    }

    /// For what happens once: who comes later doesn't hear of it.
    internal void TellNews(Action<PlayerDataUpdate> change)
    {
        change(News);
        HasNews = true;
    }

    /// For what is nobody else's business.
    internal void TellHim(Action<PlayerDataUpdate> change)
    {
        change(OwnNews);
        HasOwnNews = true;
    }

    /// For what he did himself, and knows already.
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

    /// Who hasn't come by then is brought there.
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

    /// Once is enough.
    internal void NoteCheating(string how)
    {
        if (!hasCheated)
            Log.Warning($"Role {Role.Id} {how}; that is not passed on.");
        hasCheated = true;
    }

    /// All who see him hear of it, and he does too.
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
