namespace Fernhallow;

/// <summary>Main category of a hairstyle's sprites.</summary>
public enum HairStyleCategoryType
{
    None,
    Hair_Tp_1,
}
