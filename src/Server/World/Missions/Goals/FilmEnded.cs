namespace Veyra.Server.World;

/// Everybody has seen it, or it is over.
sealed class FilmEnded(RunStage stage, int film) : Goal
{
    internal override bool Holds => !stage.Watches(film);
}
