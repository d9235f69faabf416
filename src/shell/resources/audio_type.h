#pragma once

// What a battle sound belongs to.
enum class eAudioType { None, PlaySkill, BeAttack, DropItem, PutupItem };
