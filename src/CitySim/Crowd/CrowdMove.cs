namespace CitySim.Crowd;

/// What somebody in the crowd is seen to do, in the order in which figures list their clips.
public enum CrowdMove { Stand, Walk, Run, Talk, Sit, Fall, Flee, Listen, Laugh, Wait, Browse, Drive, Flinch, Aim, RunAiming, LeanOut, Reload, InAir }
