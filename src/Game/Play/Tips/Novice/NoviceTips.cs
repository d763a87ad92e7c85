namespace Veyra.Play.Tips;

// A table more than a set of classes: what each hint says, and how one sees that it was understood.

public sealed class CharacterMoveTip : INoviceTipEvent
{
    const float Enough = 1.5f;

    float moved;

    public void OnStart(NoviceProgress progress) => NoviceManager.Show("#NOVICE_PRESS", "#NOVICE_MOVE", "W A S D");

    /// By whatever he moves. Who rides along has nothing to press.
    public bool Update(float deltaTime) =>
        (moved += PlayerManager.Controller is { InputComp.IsMoving: true } ? deltaTime : 0) > Enough
        || NoviceManager.IsInCar;

    public INoviceTipEvent? OnEnd(NoviceProgress progress)
    {
        progress.CharacterMoveTip = true;
        return progress.GetOnCarTip ? null : new GetOnCarTip();
    }
}

/// Comes after a while on foot, and goes unheeded.
public sealed class GetOnCarTip : INoviceTipEvent
{
    const float Wait = 5, ShowTime = 15;

    float time;

    public void OnStart(NoviceProgress progress) => time = 0;

    public bool Update(float deltaTime)
    {
        if (time <= Wait && time + deltaTime > Wait)
            NoviceManager.Show("#NOVICE_AT_CAR", "#NOVICE_GET_IN", "F");
        time += deltaTime;
        return time > Wait + ShowTime || NoviceManager.IsInCar;
    }

    public INoviceTipEvent? OnEnd(NoviceProgress progress)
    {
        progress.GetOnCarTip = true;
        return null;
    }
}

/// <summary>After the first mission: how one finds work, and a home to buy with what it pays. Goes unheeded, too.</summary>
public sealed class WorkTip : INoviceTipEvent
{
    const float ShowTime = 15;

    float time;

    public void OnStart(NoviceProgress progress) => NoviceManager.Show("#NOVICE_PRESS", "#NOVICE_WORK", "M");

    public bool Update(float deltaTime) => (time += deltaTime) > ShowTime;

    public INoviceTipEvent OnEnd(NoviceProgress progress)
    {
        progress.WorkTip = true;
        return new OwnCarTip();
    }
}

/// <summary>Everybody owns a car from the first day on, which waits until somebody is asked to bring it.</summary>
public sealed class OwnCarTip : INoviceTipEvent
{
    const float ShowTime = 15;

    float time;

    public void OnStart(NoviceProgress progress) => NoviceManager.Show("#NOVICE_OWN_CAR", "#NOVICE_CALL_CAR", "Esc");

    public bool Update(float deltaTime) => (time += deltaTime) > ShowTime || NoviceManager.IsInCar;

    /// <summary>Returns to the ring in the park if that hint had to wait for these two.</summary>
    public INoviceTipEvent? OnEnd(NoviceProgress progress) =>
        progress is { GetOffCarTip: true, EnterParkHaloTip: false } ? new EnterParkHaloTip() : null;
}

public sealed class StartDriveTip : INoviceTipEvent
{
    const float Slow = 2;

    public void OnStart(NoviceProgress progress) => NoviceManager.Show("#NOVICE_PRESS", "#NOVICE_DRIVE", "W");

    public bool Update(float deltaTime) => !NoviceManager.IsInCar || PlayerManager.Controller?.InteractCompNew.DrivingComp.DrivingVehicle is { speed: > Slow };

    public INoviceTipEvent? OnEnd(NoviceProgress progress)
    {
        progress.StartDriveTip = true;
        return null;
    }
}

public sealed class GetOffCarTip : INoviceTipEvent
{
    public void OnStart(NoviceProgress progress) => NoviceManager.Show("#NOVICE_PRESS", "#NOVICE_GET_OUT", "F");

    public bool Update(float deltaTime) => !NoviceManager.IsInCar;

    public INoviceTipEvent? OnEnd(NoviceProgress progress)
    {
        progress.GetOffCarTip = true;
        return progress.EnterParkHaloTip ? null : new EnterParkHaloTip();
    }
}

public sealed class EnterParkHaloTip : INoviceTipEvent
{
    public void OnStart(NoviceProgress progress)
    {
        NoviceManager.ShowHalo();
        MuiUtil.ShowCommonTips(new TextTipInfo { TipId = NoviceManager.TipId, tip = "#NOVICE_RING" });
    }

    public bool Update(float deltaTime) => NoviceManager.IsNearHalo(NoviceManager.HaloRadius);

    public INoviceTipEvent? OnEnd(NoviceProgress progress)
    {
        progress.EnterParkHaloTip = true;
        NoviceManager.HideHalo();
        return null;
    }
}
