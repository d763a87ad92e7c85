namespace CitySim.Crowd;

/// <summary>Movements of a person. Figures list their clips in this order.</summary>
public enum CrowdMove
{
    Stand, Walk, Run, Talk, Sit, Fall, Flee, Listen, Laugh, Wait, Browse, Drive, Flinch, Aim, RunAiming, LeanOut, Reload, InAir,
}
