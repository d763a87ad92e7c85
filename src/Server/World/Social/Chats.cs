using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// <summary>
/// Handles chat: lines to everybody in the scene, and private conversations. A private line waits until its reader returns.
/// </summary>
sealed class Chats : Feature
{
    /// <summary>Number of earlier public lines that a player who enters can read.</summary>
    const int LastToAll = 20;

    /// <summary>Number of earlier lines that are sent for each conversation.</summary>
    const int LastToOne = 50;

    /// <summary>Number of lines that are stored for each conversation.</summary>
    const int KeptToOne = 200;

    /// <summary>Maximum number of conversations that are sent.</summary>
    const int MostConversations = 100;

    /// <summary>Limit how many public and private lines each account may send.</summary>
    readonly Budgets<ulong> toAll, toOne;

    /// <summary>Limits how many players who don't follow the writer may get a first private line from each account.</summary>
    readonly Budgets<ulong> toStrangers;

    /// <summary>Limits how often the server tells each account why a line wasn't sent.</summary>
    readonly Budgets<ulong> reasons;

    /// <summary>For each scene, the last lines, and the roles whose names its clients already know.</summary>
    readonly Dictionary<Scene, (Queue<(ChatMessageProto Line, Role By)> Lines, HashSet<ulong> Named)> squares = [];

    /// <summary>Guards lastStamp.</summary>
    readonly Lock writing = new();
    ulong lastStamp;

    public Chats(GameServer server) : base(server)
    {
        lastStamp = server.Database.Read("SELECT ifnull(max(stamp), 0) FROM lines", static row => (ulong)row.GetInt64(0))[0];
        toAll = new(server.Clock, perSecond: 1, seconds: 3);
        toOne = new(server.Clock, perSecond: 2, seconds: 2.5);
        toStrangers = new(server.Clock, perSecond: 10.0 / 3600, seconds: 3600);
        reasons = new(server.Clock, perSecond: 0.2, seconds: 5);
        Answer(LogicCmd.SendChatMsg, Say);
        Answer(LogicCmd.GetPublicChatChannel, TellAround);
        Answer(LogicCmd.GetPrivateChatChannel, TellConversations);
        Answer(LogicCmd.ReadChatChannel, Read);
    }

    People People => Server.Features.Get<People>();

    /// <summary>Forgets that the player was introduced in the scene, so that clients get the name again after a return.</summary>
    internal override void Leave(Citizen citizen) => SquareOf(citizen.Scene).Named.Remove(citizen.Role.Id);

    internal override void Forget(Scene scene) => squares.Remove(scene);

    void Say(Session session, SendChatMsgReq request)
    {
        var reason = request.Channel?.Channel switch
        {
            ChatChannelTypeProto.World => SayToAll(session, request.Message),
            ChatChannelTypeProto.Private => SayToOne(session, request.Channel.UniqueId, request.Message),
            _ => TipReason.None,
        };
        if (reason != TipReason.None && reasons.Spend(session.Account, 1))
            session.Push(SceneCmd.Tip, new TipNtf { CfgId = (int)reason });
    }

    TipReason SayToAll(Session session, string? text)
    {
        if (!toAll.Spend(session.Account, 1))
            return TipReason.TooFast;
        if (Server.Names.JudgeLine(ref text, SocialLimits.PublicLine) is var fault and not TipReason.None)
            return fault;
        lock (Universe.Door)
        {
            var citizen = In(session);
            var (lines, named) = SquareOf(citizen.Scene);
            var key = KeyOf(citizen.Scene);
            var user = People.Describe(citizen.Role);
            if (named.Add(user.RoleId))
                TellScene(citizen.Scene, LogicCmd.ChatChannelNtf, new ChatChannelNtf
                    { ChannelList = { new ChatChannelInfoProto { ChannelKey = key,
                        UserList = { new ChatUserProto { RoleInfo = user } } } } });
            var line = new ChatMessageProto { SenderRoleId = user.RoleId, Message = text, MsgId = NextStamp() };
            line.TimeStamp = line.MsgId;
            lines.Enqueue((line, citizen.Role));
            if (lines.Count > LastToAll)
                lines.Dequeue();
            TellScene(citizen.Scene, LogicCmd.ChatMsgNtf, Lines(key, [line]));
        }
        return TipReason.None;
    }

    /// <summary>Shows a line in the public chat of a single player, as if the player had written it.</summary>
    internal void Note(Citizen citizen, string text)
    {
        var stamp = NextStamp();
        citizen.Session.Push(LogicCmd.ChatMsgNtf, Lines(KeyOf(citizen.Scene),
            [new ChatMessageProto { SenderRoleId = citizen.Role.Id, Message = text, MsgId = stamp, TimeStamp = stamp }]));
    }

    TipReason SayToOne(Session session, ulong other, string? text)
    {
        if (session.Role is not { } role || role.Id == other || Server.Roles.Find(other) is not { } to)
            return TipReason.NobodyThere;
        if (!toOne.Spend(session.Account, 1))
            return TipReason.TooFast;
        if (Server.Names.JudgeLine(ref text, SocialLimits.PrivateLine) is var fault and not TipReason.None)
            return fault;
        var isFirst = LinesOf(role.Id, other, 1).Count == 0;
        if (isFirst && !Server.Features.Get<Follows>().Of(to.AccountId).Contains(role.AccountId)
            && !toStrangers.Spend(session.Account, 1))
            return TipReason.TooManyStrangers;

        var line = new ChatMessageProto { SenderRoleId = role.Id, Message = text, MsgId = NextStamp() };
        line.TimeStamp = line.MsgId;
        Keep(line, other);
        foreach (var (mine, theirs) in new[] { (role, to), (to, role) })
            if (People.Find(mine) is { } reader)
            {
                if (isFirst)
                    reader.Push(LogicCmd.ChatChannelNtf, new ChatChannelNtf { ChannelList = { Describe(mine, theirs) } });
                reader.Push(LogicCmd.ChatMsgNtf, Lines(KeyOf(theirs), [line]));
            }
        return TipReason.None;
    }

    /// <summary>Sends a player who has entered a scene the names of the people there, and the last lines.</summary>
    void TellAround(Citizen citizen, GetPublicChatChannelReq request)
    {
        var key = KeyOf(citizen.Scene);
        var (lines, _) = SquareOf(citizen.Scene);
        var channel = new ChatChannelInfoProto { ChannelKey = key };
        foreach (var role in citizen.Scene.People.Select(static one => one.Role).Concat(lines.Select(static said => said.By))
            .DistinctBy(static role => role.Id))
            channel.UserList.Add(new ChatUserProto { RoleInfo = People.Describe(role) });
        citizen.Session.Push(LogicCmd.ChatChannelNtf, new ChatChannelNtf { ChannelList = { channel } });
        if (lines.Count > 0)
            citizen.Session.Push(LogicCmd.ChatMsgNtf, Lines(key, lines.Select(static said => said.Line)));
    }

    /// <summary>Sends a player's conversations with their last lines, the latest conversation first.</summary>
    void TellConversations(Session session, GetPrivateChatChannelReq request)
    {
        if (session.Role is not { } role)
            return;
        var others = Server.Database.Read("""
            SELECT CASE low WHEN $role THEN high ELSE low END AS other FROM lines WHERE low = $role OR high = $role
            GROUP BY other ORDER BY max(stamp) DESC LIMIT $most
            """, static row => (ulong)row.GetInt64(0), ("$role", role.Id), ("$most", MostConversations))
            .Select(Server.Roles.Find).OfType<Role>().ToList();
        if (others.Count == 0)
            return;
        var channels = new ChatChannelNtf();
        foreach (var other in others)
            channels.ChannelList.Add(Describe(role, other));
        session.Push(LogicCmd.ChatChannelNtf, channels);
        foreach (var other in others)
            session.Push(LogicCmd.ChatMsgNtf, Lines(KeyOf(other), LinesOf(role.Id, other.Id, LastToOne)));
    }

    void Read(Session session, ReadChatChannelReq request)
    {
        if (session.Role is not { } role || request.Channel is not { Channel: ChatChannelTypeProto.Private } channel
            || Server.Roles.Find(channel.UniqueId) is not { } other || LinesOf(role.Id, other.Id, 1) is not [var last])
            return;
        Server.Database.Run("INSERT OR REPLACE INTO readings VALUES ($role, $other, $stamp)",
            ("$role", role.Id), ("$other", other.Id), ("$stamp", last.TimeStamp));
        session.Push(LogicCmd.ChatChannelNtf, new ChatChannelNtf { ChannelList = { Describe(role, other) } });
    }

    (Queue<(ChatMessageProto Line, Role By)> Lines, HashSet<ulong> Named) SquareOf(Scene scene) =>
        squares.TryGetValue(scene, out var square) ? square : squares[scene] = ([], []);

    /// <summary>Describes a conversation for one of its two players. Clients identify it by the other player.</summary>
    ChatChannelInfoProto Describe(Role reader, Role other) => new()
    {
        ChannelKey = KeyOf(other),
        UserList =
        {
            new ChatUserProto { RoleInfo = People.Describe(reader), ReadStamp = ReadingOf(reader.Id, other.Id) },
            new ChatUserProto { RoleInfo = People.Describe(other), ReadStamp = ReadingOf(other.Id, reader.Id) },
        },
    };

    ulong ReadingOf(ulong role, ulong other) =>
        Server.Database.Read("SELECT stamp FROM readings WHERE role = $role AND other = $other", static row => (ulong)row.GetInt64(0),
            ("$role", role), ("$other", other)).FirstOrDefault();

    /// <summary>Returns the last lines of a conversation, the oldest first.</summary>
    List<ChatMessageProto> LinesOf(ulong one, ulong other, int most)
    {
        var lines = Server.Database.Read(
            "SELECT stamp, sender, text FROM lines WHERE low = $low AND high = $high ORDER BY stamp DESC LIMIT $most",
            static row => new ChatMessageProto
            {
                MsgId = (ulong)row.GetInt64(0), TimeStamp = (ulong)row.GetInt64(0), SenderRoleId = (ulong)row.GetInt64(1),
                Message = row.GetString(2),
            }, ("$low", Math.Min(one, other)), ("$high", Math.Max(one, other)), ("$most", most));
        lines.Reverse();
        return lines;
    }

    void Keep(ChatMessageProto line, ulong other)
    {
        var low = Math.Min(line.SenderRoleId, other);
        var high = Math.Max(line.SenderRoleId, other);
        Server.Database.Run("INSERT INTO lines VALUES ($stamp, $low, $high, $sender, $text)",
            ("$stamp", line.TimeStamp), ("$low", low), ("$high", high), ("$sender", line.SenderRoleId), ("$text", line.Message!));
        Server.Database.Run("""
            DELETE FROM lines WHERE low = $low AND high = $high AND stamp <=
                (SELECT stamp FROM lines WHERE low = $low AND high = $high ORDER BY stamp DESC LIMIT 1 OFFSET $kept)
            """, ("$low", low), ("$high", high), ("$kept", KeptToOne));
    }

    /// <summary>Returns the Unix time in milliseconds. Never returns the same number twice, since it also identifies the line.</summary>
    ulong NextStamp()
    {
        lock (writing)
            return lastStamp = Math.Max(lastStamp + 1, (ulong)Universe.Stamp);
    }

    static ChatChannelKeyProto KeyOf(Scene scene) => new() { Channel = ChatChannelTypeProto.World, UniqueId = scene.Unique };

    static ChatChannelKeyProto KeyOf(Role other) => new() { Channel = ChatChannelTypeProto.Private, UniqueId = other.Id };

    static ChatMsgNtf Lines(ChatChannelKeyProto key, IEnumerable<ChatMessageProto> lines)
    {
        var container = new ChatMsgContainerProto { Channel = key };
        foreach (var line in lines)
            container.MsgList.Add(line);
        return new ChatMsgNtf { MsgList = { container } };
    }

    static void TellScene<T>(Scene scene, Command<T> what, T message) where T : PbObj
    {
        foreach (var citizen in scene.People)
            citizen.Session.Push(what, message);
    }
}
