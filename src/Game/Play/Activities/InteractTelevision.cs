namespace Veyra.Play.Activities;

/// <summary>A television at home. It shows one of several films; the player can switch to the next one.</summary>
public sealed class InteractTelevision : FSCHandler
{
    readonly List<MovingPicture> films = [];

    public override void OnStartSpecialInteract(PlayerController player)
    {
        if (films.Count == 0)
            Object.GetAllInChildren(films);
        var shown = films.FindIndex(static film => film.IsEnabled);
        for (var i = 0; i < films.Count; i++)
            films[i].IsEnabled = i == (shown + 1) % films.Count;
    }
}
