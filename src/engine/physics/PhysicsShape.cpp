#include "engine/physics/PhysicsShape.h"

#include "engine/physics/PhysicsWorld.h"

PhysicsShape::PhysicsShape() = default;
PhysicsShape::~PhysicsShape() = default;
