using Engine.Animation;
using Veyra.Base.Authored;
using Veyra.Config;

namespace Veyra.World.Interaction;

/// <summary>
/// A dancer on the stage of a club. The server sets the dancer, the dance and its start time, so that all players see the same step.
/// </summary>
public sealed class DancingGirl : FSCHandler
{
    /// <summary>Distance in metres within which the player counts as a spectator.</summary>
    const float Near = 7;

    int dancer, timeline;

    protected override void Update()
    {
        if (Thing is not { Data.DancingGirlData: { HasDancingGirl: true } told } thing)
            return;
        Watch(thing.NetId);
        if (told.DancerId != dancer)
            Dress(told.DancerId).Forget();
        if (told.TimelineId == timeline)
            return;
        timeline = told.TimelineId;
        if (!FlagData.TimelineDB.TryGetValue(timeline, out var dance) || !ConfigLoader.NpcTimelineMap.TryGetValue(timeline, out var row))
            return;
        var since = Math.Max(DayTimeManager.GetServerTimeStamp() - (long)told.StatTime, 0);
        Dance(dance, since % Math.Max(row.duration, 1) / 1000d, told.IsDancingGirlDancing ? TimelineEnd.Loop : TimelineEnd.Hold);
    }

    protected override void OnDisable()
    {
        if (Thing is { } thing && PlayerManager.Controller.Alive()?.GlobalDataComp is { } data && data.DancingGirlNetId == thing.NetId)
            data.ClearDancingGirlNetId();
    }

    /// <summary>Dresses the dancer as the row of the table Npc says.</summary>
    public async Task Dress(int dancerId)
    {
        dancer = dancerId;
        if (!ConfigLoader.DancerMap.TryGetValue(dancerId, out var row) || !ConfigLoader.NpcMap.TryGetValue(row.npcId, out var look)
            || Object.GetInChildren<BodyPartsMap>() is not { } body)
            return;
        body.SetGender(ConfigEnum.Gender.Female);
        await body.SetOpenLod(false);
        await body.ApplyPartList([.. look.suitList.Where(ConfigLoader.AvatarPartMap.ContainsKey)
            .Select(static part => (ConfigLoader.AvatarPartMap[part].partType, part))]);
    }

    /// <summary>Plays a dance from this time in seconds. Returns null if the object has no timeline player.</summary>
    public TimelinePlayer? Dance(TimelineAsset dance, double seconds, TimelineEnd end)
    {
        if (Get<TimelinePlayer>() is not { } director)
            return null;
        director.Stop();
        director.Asset = dance;
        foreach (var track in dance.Tracks)
            director.Bind(track, Get<LayerPlayer>());
        director.EndBehaviour = end;
        director.Time = seconds;
        director.Play();
        return director;
    }

    void Watch(ulong netId)
    {
        if (PlayerManager.Controller.Alive() is not { GlobalDataComp: { } data } player)
            return;
        var isNear = Vector3.DistanceSquared(player.Transform.Position, Transform.Position) < Near * Near;
        if (isNear && data.DancingGirlNetId == 0)
            data.SetDancingGirlNetId(netId);
        else if (!isNear && data.DancingGirlNetId == netId)
            data.ClearDancingGirlNetId();
    }
}
