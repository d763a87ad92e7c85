using Engine.Animation;
using Veyra.Base.Authored;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.World.Animation;

/// <summary>Plays the timeline of an interaction on a character, and binds it to the entity that the character interacts with.</summary>
public abstract class TimelineComp : Comp
{
    readonly Dictionary<string, string> playSoundWithInteractObjDict = [];
    protected Action? timelineEndCallBack;
    protected LayerPlayer? layerPlayer;
    protected EventComp? eventComp;
    protected int timelineAssetId;
    protected ulong timelineTargetNetId;
    protected ulong curTimelineTargetNetId;

    public new NetEntity? Owner { get; private set; }

    public TimelinePlayer? Director { get; private set; }

    public TimelineDirectorState TimelineDirectorState { get; protected set; }

    /// <summary>Entity that the timeline's character interacts with; 0 for none.</summary>
    public ulong TargetNetId => timelineTargetNetId;

    /// <summary>Plays a timeline by asset id. Does nothing if there is no such timeline.</summary>
    public void Play(int timelineAssetId, ulong timelineTargetNetId)
    {
        if (Owner == null || Director.Alive() is not { } director)
            return;
        curTimelineTargetNetId = timelineTargetNetId;
        if (!FlagData.TimelineDB.TryGetValue(timelineAssetId, out var timeline))
            return;
        NetEntityManager.TryQueryGameObject(timelineTargetNetId, out var target);
        director.Stop();
        director.Asset = timeline;
        foreach (var track in timeline.Tracks)
            if (track.Name == "Player")
                director.Bind(track, layerPlayer);
            else if (track.Name == "Target" && target != null)
                director.Bind(track, target.GetInChildren<LayerPlayer>());
            else if (track.BindingType == typeof(Engine.SceneObject))
                director.Bind(track, Owner.Object);
            else if (track.Name == "Camera" && !TryBindCamera(director, track, target))
                return;
        director.EndBehaviour = TimelineEnd.Hold;
        director.Play();
        TimelineDirectorState = TimelineDirectorState.Playing;
        this.timelineAssetId = timelineAssetId;
        this.timelineTargetNetId = timelineTargetNetId;
    }

    public void Pause()
    {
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
        if (layerPlayer.Alive() is { } layers)
            layers.IsEnabled = true;
        if (Director.Alive() is { } director)
        {
            director.Stop();
            director.EndBehaviour = TimelineEnd.None;
        }
        TimelineDirectorState = TimelineDirectorState.Stop;
        timelineAssetId = 0;
        timelineTargetNetId = 0;
        StopAllSound();
        playSoundWithInteractObjDict.Clear();
    }

    public void SetTime(double time)
    {
        if (Director.Alive() is { } director)
            director.Time = time;
    }

    public void SetTimelineEndCallBack(Action? callback) => timelineEndCallBack = callback;

    /// <summary>
    /// Plays a sound at the target. If a stop sound is given, the pair is remembered, so that a pause can stop and resume it.
    /// </summary>
    public void PlaySoundWithInteractObj(string soundName, string stopSoundName)
    {
        if (!PlayAtTarget(soundName) || string.IsNullOrEmpty(stopSoundName))
            return;
        playSoundWithInteractObjDict[soundName] = stopSoundName;
    }

    public void StopSoundWithInteractObj(string soundName)
    {
        if (playSoundWithInteractObjDict.TryGetValue(soundName, out var stop) && PlayAtTarget(stop))
            playSoundWithInteractObjDict.Remove(soundName);
    }

    public void PlayAllSound()
    {
        foreach (var sound in playSoundWithInteractObjDict.Keys)
            PlayAtTarget(sound);
    }

    public void StopAllSound()
    {
        foreach (var stop in playSoundWithInteractObjDict.Values)
            PlayAtTarget(stop);
    }

    protected override void OnAdd(ICompOwner owner)
    {
        Owner = owner as NetEntity;
        Director = Owner?.Object.GetInChildren<TimelinePlayer>(true);
        layerPlayer = Owner?.Object.GetInChildren<LayerPlayer>(true);
        eventComp = Owner?.GetComp<EventComp>();
        TimelineDirectorState = TimelineDirectorState.Stop;
        if (Director != null)
            Director.EndBehaviour = TimelineEnd.None;
    }

    protected override void OnClear()
    {
        StopAllSound();
        playSoundWithInteractObjDict.Clear();
        Owner = null;
        Director = null;
        layerPlayer = null;
        eventComp = null;
        timelineEndCallBack = null;
        TimelineDirectorState = TimelineDirectorState.Stop;
        timelineAssetId = 0;
        timelineTargetNetId = 0;
    }

    /// <summary>
    /// Binds the camera track to the cameras of the target, by the names of the clips. Other players' timelines mute the track. Returns
    /// false if the target has no cameras.
    /// </summary>
    bool TryBindCamera(TimelinePlayer director, TimelineTrack track, Engine.SceneObject? target)
    {
        var isSeen = Owner!.EntityType == EntityType.Player;
        director.SetMuted(track, !isSeen);
        if (!isSeen)
            return true;
        director.Bind(track, CameraManager.IsInstanced ? CameraManager.CameraKit.RigBrain : null);
        if (target == null)
            return true;
        if (target.Transform.Find("VCams") is not { } cameras)
            return false;
        foreach (var clip in track.Clips)
            if (clip.Asset is CameraShotAsset shot && cameras.Find(clip.Name) is { } camera)
                director.References[shot.camera] = camera.Object;
        return true;
    }

    /// <summary>Plays the sound at the timeline's target. Returns false if there is no target.</summary>
    bool PlayAtTarget(string sound)
    {
        if (!NetEntityManager.TryQueryGameObject(curTimelineTargetNetId, out var target))
            return false;
        AudioManager.Play3DAudioAt(sound, target);
        return true;
    }
}
