using Engine.Assets;

namespace Veyra.DeviceGrading;

/// What a machine must have for each grade, and how fast graphics cards are.
public sealed class DeviceGradingConfig : DataAsset
{
    /// From the best grade down.
    public RankInfo[] m_rankSettings = [];

    /// Of the rows that fit, the first counts.
    public VendorInfo[] m_listGPUInfo = [];

    public sealed class RankInfo
    {
        public int processorCount;

        /// In megabytes.
        public int memorySize;

        /// The largest rank of a graphics card that still earns this grade.
        public int pcGPURank;
    }

    public sealed class VendorInfo
    {
        /// Smaller is faster.
        public int m_nRank;

        /// Words that the card's name has, in small letters.
        public string[] m_strName = [];
    }
}
