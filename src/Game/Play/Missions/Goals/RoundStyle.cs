namespace Veyra.Play.Missions;

/// <summary>How far one round of a goal is.</summary>
public enum RoundStyle
{
    Init, Has, Finish,
}
