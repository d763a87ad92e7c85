/*
 * Runs one interaction timeline at a time on its owner and keeps the sounds that belong to it in
 * step. OnAdd finds the director and the animation layers below the owner's object, and without
 * them Play does nothing or leaves the player track without layers. Play binds the tracks by name
 * and records state, asset and target; Pause, Continue and Stop move the state on. Sounds are
 * played at the target, which is looked up anew by its net id each time, so it may vanish in
 * between.
 */
using Engine;
using Engine.Animation;
using Veyra.Gameplay.Config;
using Veyra.Gameplay.Lib;
using Veyra.Gameplay.Manager;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Plays the timeline of an interaction on somebody, with whom or what he interacts. The state is also for others who show it.
[StandIn("camera tracks")]
public abstract class TimelineComp : Comp
{
    /// <summary>
    /// From a sound that was started to the sound that ends it. Pausing plays the values,
    /// continuing plays the keys.
    /// </summary>
    readonly Dictionary<string, string> _playSoundWithInteractObjDict = [];
    protected Action? _timelineEndCallBack;
    protected LayerPlayer? _layerPlayer;
    protected EventComp? _eventComp;
    protected int _timelineAssetId;
    protected ulong _timelineTargetNetId;
    /// <summary>
    /// Where sounds go. Unlike _timelineTargetNetId it isn't reset by Stop, which still has to
    /// reach the target with the stopping sounds.
    /// </summary>
    protected ulong _curTimelineTargetNetId;

    public new NetEntity? Owner { get; private set; }

    public TimelinePlayer? Director { get; private set; }

    public TimelineDirectorState TimelineDirectorState { get; protected set; }

    /// Nothing happens for a number without a timeline.
    public void Play(int timelineAssetId, ulong timelineTargetNetId)
    {
        if (Owner == null || Director.Alive() is not { } director)
            return;
        // Set before the timeline is looked up, so sounds go to the new target even when the
        // number has no timeline.
        _curTimelineTargetNetId = timelineTargetNetId;
        if (!FlagData.TimelineDB.TryGetValue(timelineAssetId, out var timeline))
            return;
        NetEntityManager.TryQueryGameObject(timelineTargetNetId, out var target);
        director.Stop();
        director.Asset = timeline;
        // A missing target leaves its track unbound and the rest still plays. The camera track is
        // muted unless the owner is a player, so that other entities' timelines don't use it.
        foreach (var track in timeline.Tracks)
            if (track.Name == "Player")
                director.Bind(track, _layerPlayer);
            else if (track.Name == "Target" && target != null)
                director.Bind(track, target.GetInChildren<LayerPlayer>());
            else if (track.Name == "Camera")
                director.SetMuted(track, Owner.EntityType != EntityType.Player);
        director.EndBehaviour = TimelineEnd.Hold;
        director.Play();
        (TimelineDirectorState, _timelineAssetId, _timelineTargetNetId) = (TimelineDirectorState.Playing, timelineAssetId, timelineTargetNetId);
    }

    public void Pause()
    {
        // The remembered sounds are stopped but not forgotten, which lets Continue start them
        // again.
        Director.Alive()?.Pause();
        TimelineDirectorState = TimelineDirectorState.Pause;
        StopAllSound();
    }

    public void Continue()
    {
        Director.Alive()?.Play();
        TimelineDirectorState = TimelineDirectorState.Playing;
        PlayAllSound();
    }

    public void Stop()
    {
        // Happens even when the director is gone, so the layers are enabled again in either case.
        if (_layerPlayer.Alive() is { } layers)
            layers.IsEnabled = true;
        if (Director.Alive() is { } director)
        {
            director.Stop();
            director.EndBehaviour = TimelineEnd.None;
        }
        (TimelineDirectorState, _timelineAssetId, _timelineTargetNetId) = (TimelineDirectorState.Stop, 0, 0);
        // Has to come before the clearing, because the names of the stopping sounds are only in
        // the dictionary.
        StopAllSound();
        _playSoundWithInteractObjDict.Clear();
    }

    public void SetTime(double time)
    {
        if (Director.Alive() is { } director)
            director.Time = time;
    }

    public void SetTimelineEndCallBack(Action? callback) => _timelineEndCallBack = callback;

    /// What stops it is remembered: a pause stops all sounds, and they come back after it.
    public void PlaySoundWithInteractObj(string soundName, string stopSoundName)
    {
        // Without a stopping sound the first one still plays, but it isn't remembered, so neither
        // a pause nor Stop acts on it.
        if (!PlayAtTarget(soundName) || string.IsNullOrEmpty(stopSoundName))
            return;
        _playSoundWithInteractObjDict[soundName] = stopSoundName;
    }

    public void StopSoundWithInteractObj(string soundName)
    {
        // The entry goes only when the target was found. Otherwise it stays, and a later stop can
        // try again.
        if (_playSoundWithInteractObjDict.TryGetValue(soundName, out var stop) && PlayAtTarget(stop))
            _playSoundWithInteractObjDict.Remove(soundName);
    }

    public void PlayAllSound()
    {
        foreach (var sound in _playSoundWithInteractObjDict.Keys)
            PlayAtTarget(sound);
    }

    public void StopAllSound()
    {
        foreach (var stop in _playSoundWithInteractObjDict.Values)
            PlayAtTarget(stop);
    }

    protected override void OnAdd(ICompOwner owner)
    {
        // Null for an owner that isn't a NetEntity; the lookups below then give null too, and Play
        // returns at once.
        Owner = owner as NetEntity;
        (Director, _layerPlayer, _eventComp) = (Owner?.Object.GetInChildren<TimelinePlayer>(true), Owner?.Object.GetInChildren<LayerPlayer>(true), Owner?.GetComp<EventComp>());
        TimelineDirectorState = TimelineDirectorState.Stop;
        if (Director != null)
            Director.EndBehaviour = TimelineEnd.None;
    }

    protected override void OnClear()
    {
        StopAllSound();
        _playSoundWithInteractObjDict.Clear();
        (Owner, Director, _layerPlayer, _eventComp, _timelineEndCallBack) = (null, null, null, null, null);
        (TimelineDirectorState, _timelineAssetId, _timelineTargetNetId) = (TimelineDirectorState.Stop, 0, 0);
    }

    /// False when there is no target.
    bool PlayAtTarget(string sound)
    {
        // True says that the target exists, not that the sound was heard.
        if (!NetEntityManager.TryQueryGameObject(_curTimelineTargetNetId, out var target))
            return false;
        AudioManager.Play3DAudioAt(sound, target);
        return true;
    }
}
