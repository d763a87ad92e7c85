namespace Veyra.Play.Controls;

/// <summary>Decides when a key game reminds the player of its key: once the key hasn't been pressed for half a second.</summary>
struct KeyPrompt()
{
    const float Patience = 0.5f;

    float waited;
    bool isHeld, isDone;

    internal void Press() => (isHeld, isDone) = (true, false);

    internal void Release() => (isHeld, waited) = (false, 0);

    /// <summary>Advances the time. Returns true once for each pause in which the player has to be reminded.</summary>
    internal bool Update(float deltaTime)
    {
        waited += deltaTime;
        if (isHeld || isDone || waited < Patience)
            return false;
        return isDone = true;
    }
}
