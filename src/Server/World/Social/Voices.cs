using System.Collections.Concurrent;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// Carries voices to those who may hear them. It neither understands nor keeps them.
sealed class Voices : Feature
{
    const int LongestPacket = 250, MostPackets = 55, MostVoices = 8;

    /// Metres.
    const float Earshot = 70;

    /// For each listener, whom he heard last, and when.
    readonly Dictionary<ulong, List<(ulong Speaker, long Until, float Rank)>> heard = [];
    readonly Dictionary<ulong, Budget> budgets = [];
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

    /// After each entry his microphone is off and he hears everybody.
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
        if (voice.Packet is not { Length: > 0 and <= LongestPacket } || !budget.Spend(1)
            || !rules.TryGetValue(account, out var rule) || !rule.enableSend)
            return;
        // Whoever says that he is somebody else, is himself all the same. Nothing goes on that isn't known here.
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

    /// Who has said nothing of it yet hears everybody.
    static (bool Team, bool Near) Hears(VoiceActionRule? rule) =>
        rule == null ? (true, true) : !rule.enableReceive ? default : rule.teamMode switch
    {
        ConfigEnum.VoiceAction.SNDTEAMRECTEAM or ConfigEnum.VoiceAction.SNDPROXRECTEAM or ConfigEnum.VoiceAction.SNDBOTHRECTEAM =>
            (true, false),
        ConfigEnum.VoiceAction.SNDTEAMRECBOTH or ConfigEnum.VoiceAction.SNDPROXRECBOTH or ConfigEnum.VoiceAction.SNDBOTHRECBOTH =>
        (true, true),
        _ => (false, true),
    };

    /// Nobody can follow more than a few: his team comes first, then who is nearest.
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
