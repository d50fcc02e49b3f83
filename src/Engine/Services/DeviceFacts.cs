using System.Globalization;
using System.Runtime.InteropServices;

namespace Engine.Services;

/// <summary>What there is to know about the computer.</summary>
public static class DeviceFacts
{
    public static string System => RuntimeInformation.OSDescription;
    public static int SystemMemoryMegabytes { get; } = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);
    public static CultureInfo Language => CultureInfo.CurrentUICulture;
}
