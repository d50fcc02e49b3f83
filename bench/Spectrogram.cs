using Engine.Audio;
using SkiaSharp;

namespace Bench;

/// <summary>A sound as a picture: time to the right, pitch upwards by octaves from 40 Hz, loud parts bright.</summary>
static class Spectrogram
{
    const int Window = 2048, Width = 600, Height = 240;
    const double Lowest = 40, Octaves = 9, Range = 70;

    public static void Save(ReadOnlySpan<float> stereo, string file)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        using var picture = new SKBitmap(Width, Height);
        var wave = new Complex[Window];
        int length = stereo.Length / 2 - Window;
        for (int x = 0; x < Width; x++)
        {
            int start = (int)((long)length * x / Width);
            for (int i = 0; i < Window; i++)
                wave[i] = (stereo[(start + i) * 2] + stereo[(start + i) * 2 + 1]) * (0.5 - 0.5 * Math.Cos(2 * Math.PI * i / Window));
            Transform(wave);
            for (int y = 0; y < Height; y++)
            {
                double hertz = Lowest * Math.Pow(2, Octaves * (Height - y) / Height);
                int at = Math.Min(Window / 2 - 1, (int)(hertz * Window / Synth.Rate));
                double level = 20 * Math.Log10(wave[at].Magnitude / Window * 4 + 1e-9);
                byte light = (byte)(Math.Clamp(1 + level / Range, 0, 1) * 255);
                picture.SetPixel(x, y, new SKColor(light, (byte)(light * light / 255), (byte)(light * light / 255 / 2)));
            }
        }
        using SKData png = picture.Encode(SKEncodedImageFormat.Png, 100);
        File.WriteAllBytes(file, png.ToArray());
    }

    /// <summary>Fourier's, in place; the length is a power of two.</summary>
    static void Transform(Complex[] wave)
    {
        for (int i = 1, j = 0; i < wave.Length; i++)
        {
            int bit = wave.Length >> 1;
            for (; (j & bit) != 0; bit >>= 1)
                j ^= bit;
            j ^= bit;
            if (i < j)
                (wave[i], wave[j]) = (wave[j], wave[i]);
        }
        for (int length = 2; length <= wave.Length; length *= 2)
        {
            Complex turn = Complex.FromPolarCoordinates(1, -2 * Math.PI / length);
            for (int i = 0; i < wave.Length; i += length)
            {
                Complex factor = 1;
                for (int j = i; j < i + length / 2; j++, factor *= turn)
                {
                    Complex odd = wave[j + length / 2] * factor;
                    (wave[j], wave[j + length / 2]) = (wave[j] + odd, wave[j] - odd);
                }
            }
        }
    }
}
