namespace Fernhallow;

/// <summary>What of a figure a piece covers. The names are saved.</summary>
public enum ClothesCategoryType
{
    Body_Clothes2,
    L_Arm_Clothes1,
    R_Arm_Clothes1,
    Pants_Clothes1,
    L_Leg_Clothes1,
    R_Leg_Clothes1,
    Head_Accesory1,
    Eyes1,
}
