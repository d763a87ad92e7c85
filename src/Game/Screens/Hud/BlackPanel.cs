/*
 * Only ties its panel name to its view; it adds no behaviour.
 */
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// Covers everything.
public sealed class BlackPanel : UIPanel
{
    public override PanelEnum Name => PanelEnum.Black;

    public override Type ViewType => typeof(BlackView);
}
