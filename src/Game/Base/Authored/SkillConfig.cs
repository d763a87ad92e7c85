namespace Veyra.Base.Authored;

/// How skills are written.
public static class SkillConfig
{
    public const int SKILL_PHASE_CNT = 3, SKILL_USELESS_PHASE = 1, MAX_PARTICLE_CNT = 20, TICK_CNT_IN_ONE_SECOND = 30;
}
