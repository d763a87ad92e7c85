using System.Collections.Concurrent;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>Forwards voice packets to the players who may hear them. The server neither decodes nor stores them.</summary>
sealed class Voices : Feature
{
    /// <summary>Maximum number of packets from one player in a second.</summary>
    const int MostPackets = 55;

    /// <summary>Maximum number of voices that a player hears at once.</summary>
    const int MostVoices = 8;

    /// <summary>Distance in metres within which players hear each other.</summary>
    const float Earshot = 70;

    /// <summary>The voices that each listener hears now. Lower ranks are more important.</summary>
    readonly Dictionary<ulong, List<(ulong Speaker, long Until, float Rank)>> heard = [];
    readonly Dictionary<ulong, Budget> budgets = [];

    /// <summary>Microphone and speaker settings by account.</summary>
    readonly ConcurrentDictionary<ulong, VoiceActionRule> rules = [];

    public Voices(GameServer server) : base(server)
    {
        Answer(LogicCmd.SendVoice, Speak);
        Answer(LogicCmd.SetVoiceRule, (Citizen citizen, VoiceRuleProto told) =>
        {
            if (Server.Tables.VoiceActionRule.TryGetValue(told.Rule, out var rule))
                rules[citizen.Role.AccountId] = rule;
        });
    }

    /// <summary>After entering a scene, the microphone is off and the player hears everybody.</summary>
    internal override void Enter(Citizen citizen) => rules.TryRemove(citizen.Role.AccountId, out _);

    internal override void Leave(Citizen citizen)
    {
        heard.Remove(citizen.Role.AccountId);
        budgets.Remove(citizen.Role.AccountId);
    }

    void Speak(Citizen citizen, VoiceProto voice)
    {
        var account = citizen.Role.AccountId;
        if (!budgets.TryGetValue(account, out var budget))
            budgets[account] = budget = new Budget(Server.Clock, MostPackets, seconds: 1);
        if (voice.Packet is not { Length: > 0 and <= SocialLimits.VoicePacket } || !budget.Spend(1)
            || !rules.TryGetValue(account, out var rule) || !rule.enableSend)
            return;
        // The packet is built anew, so that clients can't send it in another player's name or add fields.
        var said = new VoiceProto { Counter = voice.Counter, Speaker = account, Packet = voice.Packet };
        var team = Server.Features.Get<Teams>().Of(account);
        foreach (var listener in Universe.Citizens)
        {
            if (listener == citizen || !listener.IsLoaded)
                continue;
            var isOfTeam = team?.Find(listener.Role.AccountId) != null;
            var distance = listener.Scene == citizen.Scene ? Vector3.Distance(PlaceOf(listener), PlaceOf(citizen)) : float.MaxValue;
            var theirs = rules.GetValueOrDefault(listener.Role.AccountId);
            var isByTeam = isOfTeam && Reaches(rule).Team && Hears(theirs).Team;
            if (!isByTeam && !(distance <= Earshot && Reaches(rule).Near && Hears(theirs).Near))
                continue;
            if (!HasEarFor(listener.Role.AccountId, account, isByTeam ? -1 : distance))
                continue;
            said.IsTeam = isByTeam;
            listener.Session.PushLightly(LogicCmd.VoiceNtf, said);
        }
    }

    static Vector3 PlaceOf(Citizen citizen) => citizen.Role.Place;

    static (bool Team, bool Near) Reaches(VoiceActionRule rule) => !rule.enableSend ? default : rule.teamMode switch
    {
        ConfigEnum.VoiceAction.SNDTEAMRECTEAM or ConfigEnum.VoiceAction.SNDTEAMRECPROX or ConfigEnum.VoiceAction.SNDTEAMRECBOTH =>
            (true, false),
        ConfigEnum.VoiceAction.SNDBOTHRECBOTH or ConfigEnum.VoiceAction.SNDBOTHRECTEAM => (true, true),
        _ => (false, true),
    };

    /// <summary>Players without settings hear everybody.</summary>
    static (bool Team, bool Near) Hears(VoiceActionRule? rule) =>
        rule == null ? (true, true) : !rule.enableReceive ? default : rule.teamMode switch
    {
        ConfigEnum.VoiceAction.SNDTEAMRECTEAM or ConfigEnum.VoiceAction.SNDPROXRECTEAM or ConfigEnum.VoiceAction.SNDBOTHRECTEAM =>
            (true, false),
        ConfigEnum.VoiceAction.SNDTEAMRECBOTH or ConfigEnum.VoiceAction.SNDPROXRECBOTH or ConfigEnum.VoiceAction.SNDBOTHRECBOTH =>
        (true, true),
        _ => (false, true),
    };

    /// <summary>Tells whether the listener can hear another voice. Team mates come first, then the nearest players.</summary>
    bool HasEarFor(ulong listener, ulong speaker, float rank)
    {
        var now = Universe.Stamp;
        if (!heard.TryGetValue(listener, out var voices))
            heard[listener] = voices = [];
        voices.RemoveAll(voice => voice.Until < now || voice.Speaker == speaker);
        if (voices.Count >= MostVoices)
        {
            var farthest = voices.MaxBy(static voice => voice.Rank);
            if (farthest.Rank <= rank)
                return false;
            voices.Remove(farthest);
        }
        voices.Add((speaker, now + 500, rank));
        return true;
    }
}
