/*
 * Checks that a frame belongs to the current scene and that a player exists, then passes its parts
 * on in a fixed order. Data goes to DataManager first, events are raised through EventManager
 * next, and removals come last. Handlers of an event can thus look up entities that the same frame
 * brings or removes, as NetEntityManager does for a kill. The flag DataManager.IsUpdatingFrame and
 * lastFrame together track whether frames follow on from each other.
 */
using Veyra.Protocol;

namespace Veyra.Stage.Entities;

/// <summary>Processes the server's frames: first new data, then events, then removed entities.</summary>
sealed class FrameIntake
{
    /// <summary>
    /// Number of the latest accepted frame, or 0 if there is none to compare with.
    /// </summary>
    ulong lastFrame;

    internal void UpdateFrame(FrameDataUpdate frame, bool isAll)
    {
        if (frame.SceneUnique != DataManager.SceneUnique)
        {
            MLog.Warning?.Log(LogModule.Net + "UpdateFrameChange.UpdateFrame: UpdateFrameChange " + frame.SceneUnique + " "
                + DataManager.SceneUnique);
            // With the flag cleared, the next accepted frame sets lastFrame to 0 and so isn't
            // reported as a gap.
            DataManager.IsUpdatingFrame = false;
            return;
        }
        if (DataManager.Player == null)
        {
            MLog.Warning?.Log(LogModule.Net + "UpdateFrameChange.UpdateFrame: UpdateFrameChange No Player");
            return;
        }
        // The server restarts the count of frames in each scene, and after a lost connection.
        if (!DataManager.IsUpdatingFrame)
            lastFrame = 0;
        DataManager.IsUpdatingFrame = true;
        // A gap is only logged, and the frame is still processed. After frame 7, for example,
        // frame 9 causes a warning and then becomes the new lastFrame.
        if (lastFrame != 0 && frame.Frame != lastFrame + 1)
            MLog.Warning?.Log(LogModule.Net + "UpdateFrameChange.UpdateFrame: UpdateFrameChange Frame Mutation " + lastFrame + " "
                + frame.Frame);
        lastFrame = frame.Frame;
        if (frame.PlayInfo is { } game)
            EventManager.SendEvent(SceneEvents.Game, game);
        DataManager.UpdateFrameData(frame, isAll);
        DayTimeManager.ProcessNetData(frame.NewTime, frame.NowServerStamp);
        if (frame.EnvInfo is { } surroundings)
            EventManager.SendEvent(SceneEvents.AirWall, surroundings.AirWall ?? "");
        for (var i = 0; i < frame.Event.Count; i++)
            Raise(frame.Event[i]);
        DataManager.UpdateFrameRemoveEntity(frame);
    }

    /// <summary>
    /// Each case needs both the matching type and its payload. An event whose payload is null, or
    /// whose type isn't listed, is ignored without a message.
    /// </summary>
    static void Raise(SceneEvent happened)
    {
        switch (happened)
        {
            case { EnumType: SceneEventType.Hit, Hit: { } hit }:
                EventManager.SendEvent(SceneEvents.Hit, hit);
                break;
            case { EnumType: SceneEventType.Kill, Kill: { } kill }:
                EventManager.SendEvent(SceneEvents.Kill, kill);
                break;
            case { EnumType: SceneEventType.Shot, Shot: { } shot }:
                EventManager.SendEvent(SceneEvents.Shot, shot);
                break;
            case { EnumType: SceneEventType.ThrowBomb, ThrowBomb: { } bomb }:
                EventManager.SendEvent(SceneEvents.ThrowBomb, bomb);
                break;
            case { EnumType: SceneEventType.Crash, Crash: { } crash }:
                EventManager.SendEvent(SceneEvents.Crash, crash);
                break;
            case { EnumType: SceneEventType.Explosion, Explosion: { } explosion }:
                EventManager.SendEvent(SceneEvents.Explosion, explosion);
                break;
            case { EnumType: SceneEventType.Frame, Frame: { } frame }:
                EventManager.SendEvent(SceneEvents.Frame, frame);
                break;
        }
    }
}
