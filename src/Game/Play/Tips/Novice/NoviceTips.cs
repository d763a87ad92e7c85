namespace Veyra.Play.Tips;

// The hints for new players, each with its text and the condition that ends it.

public sealed class CharacterMoveTip : INoviceTipEvent
{
    const float Enough = 1.5f;

    float moved;

    public void OnStart(NoviceProgress progress) => NoviceManager.Show("#用", "#NOVICE_MOVE", "W A S D");

    /// <summary>Returns true when the player has moved for a while. A player in a car has no need to.</summary>
    public bool Update(float deltaTime) =>
        (moved += PlayerManager.Controller is { InputComp.IsMoving: true } ? deltaTime : 0) > Enough
        || NoviceManager.IsInCar;

    public INoviceTipEvent? OnEnd(NoviceProgress progress)
    {
        progress.CharacterMoveTip = true;
        return progress.GetOnCarTip ? null : new GetOnCarTip();
    }
}

/// <summary>Explains how to get into a car, after some time on foot. Ends after a while even if the player doesn't follow it.</summary>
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

/// <summary>
/// Explains after the first mission where to find work. Ends after a while, or once the player opens the map or the phone's job finder.
/// </summary>
public sealed class WorkTip : INoviceTipEvent
{
    const float ShowTime = 15;

    float time;

    internal static bool IsWorkShown => UIManager.TryGetPanel<UIPanel>(PanelEnum.Map, out _)
        || UIManager.TryGetPanel<UIPanel>(PanelEnum.JobHunt, out _);

    public bool IsFollowed => IsWorkShown;

    public void OnStart(NoviceProgress progress) => NoviceManager.Show("#NOVICE_PRESS", "#NOVICE_WORK", "M");

    public bool Update(float deltaTime) => (time += deltaTime) > ShowTime;

    public INoviceTipEvent OnEnd(NoviceProgress progress)
    {
        progress.WorkTip = true;
        return new OwnCarTip();
    }
}

/// <summary>Explains that the player owns a car, and how to have it brought. Ends after a while.</summary>
public sealed class OwnCarTip : INoviceTipEvent
{
    const float ShowTime = 15;

    float time;

    public void OnStart(NoviceProgress progress) => NoviceManager.Show("#NOVICE_OWN_CAR", "#NOVICE_CALL_CAR", "Esc");

    public bool Update(float deltaTime) => (time += deltaTime) > ShowTime || NoviceManager.IsInCar;

    /// <summary>
    /// Continues with the hint about the ring in the park, if the player hasn't completed it before the hints about work and the own car.
    /// </summary>
    public INoviceTipEvent? OnEnd(NoviceProgress progress) =>
        progress is { GetOffCarTip: true, EnterParkHaloTip: false } ? new EnterParkHaloTip() : null;
}

public sealed class StartDriveTip : INoviceTipEvent
{
    const float Slow = 2;

    public void OnStart(NoviceProgress progress) => NoviceManager.Show("#NOVICE_PRESS", "#NOVICE_DRIVE", "W");

    public bool Update(float deltaTime) => !NoviceManager.IsInCar
        || PlayerManager.Controller?.InteractCompNew.DrivingComp.DrivingVehicle is { speed: > Slow };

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
