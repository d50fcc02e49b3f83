namespace Vornhald.Config;

[SavedAs("Vornhald.GraphicLevel", "Data")]
public enum GraphicLevel { Low, Medium, High }
