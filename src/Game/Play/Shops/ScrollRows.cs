using Engine.Interface;

namespace Veyra.Play.Shops;

static class ScrollRows
{
    extension(MScrollView list)
    {
        /// Beside each other, as many as fit.
        internal void LayInRows()
        {
            var style = list.content.Style;
            (style.FlexDirection, style.FlexWrap) = (FlexDirection.Row, FlexWrap.Wrap);
        }
    }
}
