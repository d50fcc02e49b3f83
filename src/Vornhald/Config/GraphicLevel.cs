/*
 * Names three graphic levels, numbered from Low, 0, to High, 2.
 */
namespace Vornhald.Config;

public enum GraphicLevel { Low, Medium, High }
