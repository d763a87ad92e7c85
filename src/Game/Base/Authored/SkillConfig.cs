namespace Veyra.Base.Authored;

/// <summary>Limits and time steps of authored skills.</summary>
public static class SkillConfig
{
    public const int SKILL_PHASE_CNT = 3;
    public const int SKILL_USELESS_PHASE = 1;
    public const int MAX_PARTICLE_CNT = 20;
    public const int TICK_CNT_IN_ONE_SECOND = 30;
}
