namespace Fernhallow;

/// <summary>The category under which the pictures of a style's fringe lie.</summary>
public enum HairStyleCategoryType
{
    None,
    Hair_Tp_1,
}
