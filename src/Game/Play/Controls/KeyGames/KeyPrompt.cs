namespace Veyra.Play.Controls;

/// <summary>Says when a key game has to remind the player of its key: once he hasn't pressed it for half a second.</summary>
struct KeyPrompt()
{
    const float Patience = 0.5f;

    float waited;
    bool isHeld, isDone;

    internal void Press() => (isHeld, isDone) = (true, false);

    internal void Release() => (isHeld, waited) = (false, 0);

    /// <summary>Returns true once each time the player waits.</summary>
    internal bool Update(float deltaTime)
    {
        waited += deltaTime;
        if (isHeld || isDone || waited < Patience)
            return false;
        return isDone = true;
    }
}
