using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>A widget that can be shown in a list.</summary>
public interface ICustomWidget
{
    Element? RootElement { get; }

    /// <summary>Destroys the widget.</summary>
    void Clear();
}
