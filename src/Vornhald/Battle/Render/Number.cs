namespace Vornhald.Battle.Render;

public enum TextAppearType { Normal, Critical, Heal, Miss }
