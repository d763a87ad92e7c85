using Engine.Interface;

namespace Veyra.Play.Shops;

static class ScrollRows
{
    extension(MScrollView list)
    {
        /// <summary>Arranges the widgets in rows with as many columns as fit.</summary>
        internal void LayInRows()
        {
            var style = list.content.Style;
            (style.FlexDirection, style.FlexWrap) = (FlexDirection.Row, FlexWrap.Wrap);
        }
    }
}
