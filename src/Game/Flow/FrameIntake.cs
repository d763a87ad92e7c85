using Veyra.Gameplay.Modules.BigWorld;
using Veyra.MLogRuntime;
using Veyra.NetModule;

namespace Veyra.Gameplay.Flow;

/// Takes the server's frames in: first what is new, then what happened, then who has gone.
sealed class FrameIntake
{
    ulong _lastFrame;

    internal void UpdateFrame(FrameDataUpdate frame, bool isAll)
    {
        if (frame.SceneUnique != DataManager.SceneUnique)
        {
            MLog.Warning?.Log(LogModule.Net + "UpdateFrameChange.UpdateFrame: UpdateFrameChange " + frame.SceneUnique + " " + DataManager.SceneUnique);
            DataManager.IsUpdatingFrame = false;
            return;
        }
        if (DataManager.Player == null)
        {
            MLog.Warning?.Log(LogModule.Net + "UpdateFrameChange.UpdateFrame: UpdateFrameChange No Player");
            return;
        }
        // In each scene they are counted anew, also in the same one after a lost connection.
        if (!DataManager.IsUpdatingFrame)
            _lastFrame = 0;
        DataManager.IsUpdatingFrame = true;
        if (_lastFrame != 0 && frame.Frame != _lastFrame + 1)
            MLog.Warning?.Log(LogModule.Net + "UpdateFrameChange.UpdateFrame: UpdateFrameChange Frame Mutation " + _lastFrame + " " + frame.Frame);
        _lastFrame = frame.Frame;
        DataManager.UpdateFrameData(frame, isAll);
        DayTimeManager.ProcessNetData(frame.NewTime, frame.NowServerStamp);
        for (var i = 0; i < frame.Event.Count; i++)
            SceneEvents.Play(frame.Event[i]);
        DataManager.UpdateFrameRemoveEntity(frame);
    }
}
