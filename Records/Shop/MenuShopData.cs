/*
 * Holds the tabs and colours of a shop screen, and the place where it opens.
 */
using Tarnwick.Engine;

namespace Tarnwick.Records;

/// One shop screen.
public sealed class MenuShopData : DataAsset
{
    /// The tab and the sections with which a shop opens.
    public sealed class ForceSection(int tab, List<int> section)
    {
        public int tab = tab;
        public List<int> section = section;

        /// <summary>
        /// Starts with tab −1 and no sections, which is also the default of a shop.
        /// </summary>
        public ForceSection()
            : this(-1, []) { }

        /// <summary>
        /// Shorthand for a single section: (2, 5) gives tab 2 and the list [5].
        /// </summary>
        public ForceSection(int tab, int section)
            : this(tab, [section]) { }
    }

    public List<TabShopData> tabs = [];
    public ForceSection defaultSection = new();
    public Color bgColor = Color.White;
    public Color sectionBgColor = Color.White;
    public Color sectionHeaderColor = Color.White;
    public Color sectionTimerColor = Color.White;
    public AssetReference? pattern;
}
