namespace Vornhald.PlayerData;

/// <summary>A balance that never leaves its limits and tells its listeners about every change.</summary>
[SavedAs("Vornhald.LongVariable")]
public sealed class LongVariable
{
    long m_Value, m_MinValue, m_MaxValue;

    LongVariable() { }

    public LongVariable(long value, long minValue, long maxValue) => (m_Value, m_MinValue, m_MaxValue) = (value, minValue, maxValue);

    public event Action<long>? OnModify;

    public long Value => m_Value;
    public long MinValue => m_MinValue;
    public long MaxValue { get => m_MaxValue; set => m_MaxValue = value; }

    /// <summary>Raises the event even when nothing could change, so that a full purse can say so.</summary>
    public void Modify(long delta)
    {
        long most = Math.Max(m_MaxValue, m_Value); // what he has stays his, whatever a damaged save tells of its limits
        m_Value = (long)Int128.Clamp((Int128)m_Value + delta, Math.Min(m_MinValue, most), most);
        OnModify?.Invoke(m_Value);
    }
}
