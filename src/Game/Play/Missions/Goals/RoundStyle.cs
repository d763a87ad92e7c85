namespace Veyra.Play.Missions;

/// <summary>State of a round: open, reached or finished.</summary>
public enum RoundStyle
{
    Init, Has, Finish,
}
