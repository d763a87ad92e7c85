using Engine.Interface;

namespace Veyra.Base.Interface;

/// What lists need of a widget.
public interface ICustomWidget
{
    Element? RootElement { get; }

    /// Ends the widget.
    void Clear();
}
