namespace Veyra.Play.Controls;

/// <summary>Decides when a key game reminds the player of its key: after half a second without a press.</summary>
struct KeyPrompt()
{
    const float Patience = 0.5f;

    float waited;
    bool isHeld, isDone;

    internal void Press() => (isHeld, isDone) = (true, false);

    internal void Release() => (isHeld, waited) = (false, 0);

    /// <summary>Returns true once for each pause that the player makes.</summary>
    internal bool Update(float deltaTime)
    {
        waited += deltaTime;
        if (isHeld || isDone || waited < Patience)
            return false;
        return isDone = true;
    }
}
