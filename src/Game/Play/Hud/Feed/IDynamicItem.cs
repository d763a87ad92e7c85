namespace Veyra.Play.Hud;

/// <summary>A message in the feed.</summary>
interface IDynamicItem : ICustomWidget
{
    bool IsActive { get; }

    void HideMessage();

    void Update(float deltaTime);
}
