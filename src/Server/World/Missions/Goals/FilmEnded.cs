namespace Veyra.Server.World;

/// <summary>Holds when all players have seen the film, or its time is over.</summary>
sealed class FilmEnded(RunStage stage, int film) : Goal
{
    internal override bool Holds => !stage.Watches(film);
}
