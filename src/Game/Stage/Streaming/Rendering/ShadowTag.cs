namespace Veyra.Stage.Streaming;

/// Says how an object of the content casts its shadow.
public sealed class ShadowTag : Component
{
    public ShadowType shadowType;

    public ShadowType GetShadowType() => shadowType;
}
