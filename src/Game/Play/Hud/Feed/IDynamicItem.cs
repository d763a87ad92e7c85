namespace Veyra.Play.Hud;

/// What the feed needs of something in it.
interface IDynamicItem : ICustomWidget
{
    bool IsActive { get; }

    void HideMessage();

    void Update(float deltaTime);
}
